import type { JsonMap } from '../../platform/json_fields';
import { clamp, mean } from '../../platform/numbers';
import { FollowAlongScore } from '../compare/follow_along_score';
import type { PoseComparisonResult } from '../pose_types';

/** One scored comparison of a session. Times are milliseconds since 1970, or places in the reference video. */
export interface TrainingComparisonSample extends Pick<
  PoseComparisonResult,
  | 'similarityScore'
  | 'bestFrameSimilarity'
  | 'positionalSimilarity'
  | 'angularSimilarity'
  | 'rhythmSimilarity'
  | 'usesRhythmSimilarity'
  | 'isMirrored'
  | 'jointAnglesDifference'
  | 'suggestions'
> {
  readonly timestamp: number;
  readonly videoTimeMs: number;
  /** How far the person moves in half a second, as if seen as large as the reference. */
  readonly userMotion: number;
  /** How far the reference moves in half a second, as a part of the image's diagonal. */
  readonly targetMotion: number;
  readonly userStill: boolean;
}

export const averageKeys = [
  'averageScore',
  'averageBestFrame',
  'averagePosition',
  'averageAngle',
  'averageRhythm',
  'averageUserMotion',
  'activeRatio', // For how much of the time in which the reference moved the person moved along.
] as const;

/** What a list of samples comes to. All but the motion are 0..1. */
export type SampleAverages = Readonly<Record<(typeof averageKeys)[number], number>>;

/** The averages alone, out of a record that holds more. */
export function averagesIn(record: SampleAverages): SampleAverages {
  return Object.fromEntries(averageKeys.map((key) => [key, record[key]])) as SampleAverages;
}

/**
 * How far a joint was off within one second of the reference video, in degrees, the person's angle minus the
 * reference's. Single comparisons are too many to keep. A second is short enough to tell the steps of a course apart:
 * they begin anywhere within a segment.
 */
export interface JointSum {
  readonly joint: string;
  /** Where the second begins. */
  readonly videoTimeMs: number;
  readonly count: number;
  readonly sum: number;
  readonly absoluteSum: number;
}

/** A stretch of some eight seconds. */
export interface TrainingAnalysisSegment extends SampleAverages {
  readonly startedAt: number;
  readonly endedAt: number;
  readonly startVideoMs: number;
  readonly endVideoMs: number;
  readonly samples: readonly TrainingComparisonSample[];
  /** Taken from all comparisons of the segment: the samples above have lost their joint differences. */
  readonly jointSums: readonly JointSum[];
  /** Those of all its comparisons, which the samples have lost, too. */
  readonly suggestions: readonly string[];
  /** `''` for none. */
  readonly advice: string;
}

export interface TrainingAnalysisReport extends SampleAverages {
  readonly startedAt: number;
  readonly endedAt: number;
  /** Of that time, what nobody trained in: a long pause, a call, a night */
  readonly waitedMs?: number;
  readonly samples: readonly TrainingComparisonSample[];
  readonly segments: readonly TrainingAnalysisSegment[];
  readonly summary: string;
  /** Missing if too few frames showed both sides. */
  readonly symmetryScore?: number | undefined;
  /** The moment that went worst, as two stick figures. */
  readonly worstFrame?: JsonMap | undefined;
  readonly hasComparableData: boolean;
}

/** How long it lasted, in whole seconds, up to a day */
export const durationOf = ({ startedAt, endedAt, waitedMs = 0 }: TrainingAnalysisReport) =>
  clamp(Math.trunc((endedAt - startedAt - waitedMs) / 1000), 0, 86_400);

export function trainingAnalysisSegment(
  fields: Omit<TrainingAnalysisSegment, keyof SampleAverages>,
): TrainingAnalysisSegment {
  return { ...fields, ...averagesOf(fields.samples) };
}

export function trainingAnalysisReport(
  fields: Omit<TrainingAnalysisReport, keyof SampleAverages | 'hasComparableData'>,
): TrainingAnalysisReport {
  const hasComparableData = fields.samples.length > 0 || fields.segments.length > 0;
  return { ...fields, ...averagesOf(fields.samples), hasComparableData };
}

export function sampleFromResult(
  result: PoseComparisonResult,
  moment: Pick<TrainingComparisonSample, 'timestamp' | 'videoTimeMs' | 'userMotion' | 'targetMotion' | 'userStill'>,
): TrainingComparisonSample {
  return {
    timestamp: moment.timestamp,
    videoTimeMs: moment.videoTimeMs,
    similarityScore: result.similarityScore,
    bestFrameSimilarity: result.bestFrameSimilarity,
    positionalSimilarity: result.positionalSimilarity,
    angularSimilarity: result.angularSimilarity,
    rhythmSimilarity: result.rhythmSimilarity,
    usesRhythmSimilarity: result.usesRhythmSimilarity,
    isMirrored: result.isMirrored,
    userMotion: moment.userMotion,
    targetMotion: moment.targetMotion,
    jointAnglesDifference: result.jointAnglesDifference,
    suggestions: result.suggestions,
    userStill: moment.userStill,
  };
}

/** The sample without joint differences and suggestions: those are the bulk of it, and only needed while it is new. */
export function compactSample(sample: TrainingComparisonSample): TrainingComparisonSample {
  const isCompact = sample.suggestions.length === 0 && Object.keys(sample.jointAnglesDifference).length === 0;
  return isCompact ? sample : { ...sample, jointAnglesDifference: {}, suggestions: [] };
}

/** At most so many samples, evenly spread, the first and the last among them. */
export function downsample(
  samples: readonly TrainingComparisonSample[],
  limit: number,
): readonly TrainingComparisonSample[] {
  if (samples.length <= limit) return samples;
  const step = (samples.length - 1) / (limit - 1);
  return Array.from({ length: limit }, (_, index) => samples[Math.round(index * step)]!);
}

type Motion = Pick<TrainingComparisonSample, 'userMotion' | 'targetMotion'>;

/** Otherwise there is nothing to keep up with. */
export const isTargetMoving = ({ targetMotion }: Motion) => targetMotion >= 0.012;

/** Whether the person moved at least two fifths as far as the reference. */
function userKeptUpWithTargetMotion({ userMotion, targetMotion }: Motion): boolean {
  return userMotion >= Math.max((2 * targetMotion) / 5, 0.008);
}

/** The person hardly moves while the reference does: in a rest, or to take a breath. */
export const isPausing = (motion: Motion) => isTargetMoving(motion) && !userKeptUpWithTargetMotion(motion);

function averagesOf(samples: readonly TrainingComparisonSample[]): SampleAverages {
  const average = (of: (sample: TrainingComparisonSample) => number) =>
    samples.length > 0 ? mean(samples.map(of)) : 0;
  return {
    averageScore: FollowAlongScore.aggregateSegment(samples.map((sample) => sample.similarityScore)),
    averageBestFrame: average((sample) => sample.bestFrameSimilarity),
    averagePosition: average((sample) => sample.positionalSimilarity),
    averageAngle: average((sample) => sample.angularSimilarity),
    averageRhythm: average((sample) => sample.rhythmSimilarity),
    averageUserMotion: average((sample) => sample.userMotion),
    activeRatio: activeRatio(samples),
  };
}

function activeRatio(samples: readonly TrainingComparisonSample[]): number {
  if (samples.length === 0) return 0;
  const moving = samples.filter(isTargetMoving);
  if (moving.length === 0) return 1; // Standing still is what the reference shows.
  return moving.filter(userKeptUpWithTargetMotion).length / moving.length;
}
