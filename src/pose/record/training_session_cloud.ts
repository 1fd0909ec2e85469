import { decodeJsonMap, isJsonMap, type JsonMap, mapsIn, withoutMissing } from '../../platform/json_fields';
import { localIso, parseTime, storedTime } from '../../platform/local_time';
import { segmentSummaryFromJson, sessionFromJson } from './training_session_json';
import { scoreCurveOf, scoreOnly, type TrainingSessionDetail } from './training_session_record';

type Text = string | null | undefined;

/**
 * Makes a record of a report that the server keeps. Some of its fields are JSON texts that any version of the app may
 * have written: what can't be read of them is left out, and the report's own figures stand.
 */
export function sessionFromRedeemCloud(cloud: {
  id: number;
  videoTitle: string;
  scorePercent: number;
  durationSec: number;
  localSummary: string;
  rxReportJson?: Text;
  aiSummary?: Text;
  startedAt?: Text;
  endedAt?: Text;
  /** The segments alone, or a whole record. */
  segmentsJson?: Text;
}): TrainingSessionDetail {
  const startedAt = storedTime(cloud.startedAt);
  const endedAt = parseTime(cloud.endedAt ?? '') ?? startedAt;
  const scores = scoreOnly(cloud.scorePercent);
  const known = {
    id: `rx-${cloud.id}`,
    videoTitle: cloud.videoTitle,
    durationSec: cloud.durationSec,
    aiSummary: cloud.aiSummary?.trim() ? cloud.aiSummary : undefined,
    rxReport: decodeJsonMap(cloud.rxReportJson),
  };

  const stored = decode(cloud.segmentsJson);
  const session = sessionIn(stored);
  const whole =
    session &&
    unlessUnreadable(() =>
      sessionFromJson({
        ...session,
        ...withoutMissing({
          ...known,
          scorePercent: scores.scorePercent,
          localSummary: cloud.localSummary.trim() ? cloud.localSummary : undefined,
          startedAt: cloud.startedAt ? localIso(startedAt) : undefined,
          endedAt: cloud.endedAt ? localIso(endedAt) : undefined,
        }),
      }),
    );
  if (whole) return whole;

  const segments = unlessUnreadable(() => mapsIn(stored).map(segmentSummaryFromJson)) ?? [];
  const { localSummary } = cloud;
  return { ...known, ...scores, localSummary, startedAt, endedAt, segments, scoreCurve: scoreCurveOf(segments) };
}

/** The record in what was uploaded: wrapped together with a version, or bare. */
function sessionIn(stored: unknown): JsonMap | undefined {
  if (!isJsonMap(stored)) return undefined;
  if (isJsonMap(stored.session)) return stored.session;
  return Array.isArray(stored.segments) || stored.scorePercent != null ? stored : undefined;
}

const decode = (json: Text): unknown => (json?.trim() ? unlessUnreadable(() => JSON.parse(json)) : undefined);

function unlessUnreadable<T>(read: () => T): T | undefined {
  try {
    return read();
  } catch {
    return undefined;
  }
}
