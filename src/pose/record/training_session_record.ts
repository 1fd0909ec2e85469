import type { JsonMap } from '../../platform/json_fields';
import { clamp } from '../../platform/numbers';
import { percent } from '../../platform/rounding';
import type { RxReport } from './rx_report';
import {
  averagesIn,
  durationOf,
  type SampleAverages,
  type TrainingAnalysisReport,
  type TrainingAnalysisSegment,
} from './training_analysis';

/** A finished session as the history keeps it. Moments are milliseconds since 1970. */
export interface TrainingSessionDetail extends SampleAverages {
  readonly id: string;
  readonly videoTitle: string;
  readonly videoUrl?: string | undefined;
  readonly startedAt: number;
  readonly endedAt: number;
  readonly durationSec: number;
  readonly scorePercent: number;
  /** May be `''`. */
  readonly localSummary: string;
  readonly aiSummary?: string | undefined;
  readonly snapshotPath?: string | undefined;
  /** Only read and written back: it may come from another version. */
  readonly prescription?: JsonMap | undefined;
  /** Never changed in place. */
  readonly rxReport?: RxReport | undefined;
  readonly segments: readonly TrainingSessionSegmentSummary[];
  /** A small map for each segment. */
  readonly scoreCurve: readonly JsonMap[];
}

export interface TrainingSessionSegmentSummary extends Omit<SampleAverages, 'averageUserMotion'> {
  /** Counts from 0. */
  readonly index: number;
  readonly startedAt: number;
  readonly endedAt: number;
  readonly startVideoMs: number;
  readonly endVideoMs: number;
  readonly scorePercent: number;
  readonly advice: string;
  readonly aiAdvice?: string | undefined;
}

export function sessionFromReport(from: {
  id: string;
  report: TrainingAnalysisReport;
  localSummary: string;
  aiSummary?: string | undefined;
  rxReport?: RxReport | undefined;
  /** By the segment's `startVideoMs`. */
  segmentAiAdvice?: ReadonlyMap<number, string> | undefined;
  videoTitle: string;
  videoUrl?: string | undefined;
}): TrainingSessionDetail {
  const { report, segmentAiAdvice, localSummary, ...rest } = from;
  const segments = report.segments.map((segment, index) =>
    summarizeSegment(segment, index, segmentAiAdvice?.get(segment.startVideoMs)),
  );
  return {
    ...rest,
    ...averagesIn(report),
    startedAt: report.startedAt,
    endedAt: report.endedAt,
    durationSec: durationOf(report),
    scorePercent: percent(report.averageScore),
    localSummary: localSummary.trim(),
    segments,
    scoreCurve: scoreCurveOf(segments),
  };
}

function summarizeSegment(segment: TrainingAnalysisSegment, index: number, aiAdvice: string | undefined) {
  const { samples: _samples, jointSums: _sums, suggestions: _lines, averageUserMotion: _motion, ...rest } = segment;
  return { index, ...rest, scorePercent: percent(segment.averageScore), aiAdvice };
}

export function scoreCurveOf(segments: readonly TrainingSessionSegmentSummary[]): JsonMap[] {
  return segments.map(({ index, scorePercent, startVideoMs, endVideoMs }) => {
    return { index, scorePercent, startVideoMs, endVideoMs };
  });
}

export function sessionFromPkSummary(from: {
  id: string;
  localSummary: string;
  rxReport: RxReport;
  scorePercent: number;
  videoTitle: string;
  videoUrl?: string | undefined;
  /** Missing if nothing was compared. */
  report?: TrainingAnalysisReport | undefined;
  now: number;
}): TrainingSessionDetail {
  const { now, scorePercent, report, ...rest } = from;
  const { startedAt, endedAt } = report ?? { startedAt: now, endedAt: now };
  return { ...rest, ...scoreOnly(scorePercent), startedAt, endedAt, durationSec: report ? durationOf(report) : 0 };
}

/** For sessions of which no more than the score is known. */
export function scoreOnly(scorePercent: number) {
  const score = clamp(scorePercent, 0, 100);
  return {
    scorePercent: score,
    averageScore: score / 100,
    averageBestFrame: score / 100,
    averagePosition: 0,
    averageAngle: 0,
    averageRhythm: 0,
    averageUserMotion: 0,
    activeRatio: 0,
    segments: [],
    scoreCurve: [],
  };
}

type Changeable =
  | 'aiSummary'
  | 'averageScore'
  | 'localSummary'
  | 'rxReport'
  | 'scorePercent'
  | 'segments'
  | 'snapshotPath';

/** The record with some fields replaced; those left out or `undefined` stay. What the report gained later stays too. */
export function changeSession(
  detail: TrainingSessionDetail,
  changes: { readonly [Key in Changeable]?: TrainingSessionDetail[Key] | undefined },
): TrainingSessionDetail {
  const given = Object.fromEntries(Object.entries(changes).filter(([, value]) => value !== undefined));
  return { ...detail, ...given, rxReport: keepAddedLater(changes.rxReport, detail.rxReport) };
}

/** Added to a report after it was built: its settlement, and where the server keeps it, without which sharing ends. */
const addedLater: (keyof RxReport)[] = [
  'axes',
  'worstFrame',
  'kcal',
  'matchPercent',
  'courseCode',
  'lessonId',
  'actionGroups',
  'cloudId',
  'reportUuid',
];

function keepAddedLater(next: RxReport | undefined, current: RxReport | undefined): RxReport | undefined {
  if (!next || !current) return next ?? current;
  const missing = addedLater.filter((key) => key in current && !(key in next));
  return missing.length > 0 ? { ...next, ...Object.fromEntries(missing.map((key) => [key, current[key]])) } : next;
}
