import {
  integerIn,
  isJsonMap,
  type JsonMap,
  mapsIn,
  numberIn,
  textIn,
  withoutMissing,
} from '../../platform/json_fields';
import { localIso, storedTime } from '../../platform/local_time';
import { roundHalfAway } from '../../platform/rounding';
import { averageKeys, averagesIn, type SampleAverages } from './training_analysis';
import type { TrainingSessionDetail, TrainingSessionSegmentSummary } from './training_session_record';

/** Throws if a number in it is none. */
export function sessionFromJson(json: JsonMap): TrainingSessionDetail {
  return {
    id: textIn(json.id),
    videoTitle: textIn(json.videoTitle),
    videoUrl: optionalText(json.videoUrl),
    startedAt: storedTime(json.startedAt),
    endedAt: storedTime(json.endedAt),
    durationSec: integerIn(json, 'durationSec'),
    ...scoresIn(json, averageKeys),
    localSummary: textIn(json.localSummary ?? json.summary),
    aiSummary: optionalText(json.aiSummary),
    snapshotPath: optionalText(json.snapshotPath),
    prescription: isJsonMap(json.prescription) ? json.prescription : undefined,
    rxReport: isJsonMap(json.rxReport) ? json.rxReport : undefined,
    segments: mapsIn(json.segments).map(segmentSummaryFromJson),
    scoreCurve: mapsIn(json.scoreCurve),
  };
}

const segmentKeys = averageKeys.filter((key) => key !== 'averageUserMotion');

export function segmentSummaryFromJson(json: JsonMap): TrainingSessionSegmentSummary {
  return {
    index: integerIn(json, 'index'),
    startedAt: storedTime(json.startedAt),
    endedAt: storedTime(json.endedAt),
    startVideoMs: integerIn(json, 'startVideoMs'),
    endVideoMs: integerIn(json, 'endVideoMs'),
    ...scoresIn(json, segmentKeys),
    advice: textIn(json.advice),
    aiAdvice: optionalText(json.aiAdvice),
  };
}

function scoresIn<Key extends keyof SampleAverages>(json: JsonMap, keys: readonly Key[]) {
  const averages = Object.fromEntries(keys.map((key) => [key, numberIn(json, key)])) as Pick<SampleAverages, Key>;
  const scorePercent =
    json.scorePercent == null ? roundHalfAway(numberIn(json, 'averageScore') * 100) : integerIn(json, 'scorePercent');
  return { ...averages, scorePercent };
}

const optionalText = (value: unknown) => (value == null ? undefined : textIn(value));

/** The record as the history and the server keep it. The summary goes under both names that were ever read. */
export function sessionToJson(detail: TrainingSessionDetail): JsonMap {
  const { averageScore, ...averages } = averagesIn(detail);
  const localSummary = unlessBlank(detail.localSummary);
  return withoutMissing({
    id: detail.id,
    videoTitle: detail.videoTitle,
    videoUrl: detail.videoUrl || undefined,
    startedAt: localIso(detail.startedAt),
    endedAt: localIso(detail.endedAt),
    durationSec: detail.durationSec,
    averageScore,
    scorePercent: detail.scorePercent,
    ...averages,
    localSummary,
    summary: localSummary,
    aiSummary: unlessBlank(detail.aiSummary),
    snapshotPath: detail.snapshotPath || undefined,
    prescription: unlessEmpty(detail.prescription),
    rxReport: unlessEmpty(detail.rxReport),
    segments: detail.segments.length > 0 ? detail.segments.map(segmentSummaryToJson) : undefined,
    scoreCurve: detail.scoreCurve.length > 0 ? detail.scoreCurve : undefined,
  });
}

function segmentSummaryToJson(segment: TrainingSessionSegmentSummary): JsonMap {
  return withoutMissing({
    ...segment,
    startedAt: localIso(segment.startedAt),
    endedAt: localIso(segment.endedAt),
    advice: unlessBlank(segment.advice),
    aiAdvice: unlessBlank(segment.aiAdvice),
  });
}

const unlessBlank = (text: string | undefined) => (text?.trim() ? text : undefined);
const unlessEmpty = (map: JsonMap | undefined) => (map && Object.keys(map).length > 0 ? map : undefined);
