import type { Clock } from '../platform/clock';
import { percent } from '../platform/rounding';
import type { LocalCoachingCopy } from '../pose/coach/local_coaching_copy';
import type { PoseData } from '../pose/pose_data';
import type { PoseComparisonResult } from '../pose/pose_types';
import { sumJoints } from '../pose/record/joint_sums';
import {
  compactSample,
  downsample,
  isPausing,
  isTargetMoving,
  sampleFromResult,
  type TrainingAnalysisReport,
  trainingAnalysisReport,
  type TrainingAnalysisSegment,
  trainingAnalysisSegment,
  type TrainingComparisonSample,
} from '../pose/record/training_analysis';
import { isLowActivity, localReportSummary, localSegmentAdvice } from './local_coaching_advice';
import { asymmetryDeg, symmetryScore, type WorstFrame, worstFrame } from './settlement_frames';

const segmentMs = 8000;
/** Fewer tell nothing about a segment. */
const segmentSamples = 3;
const storedSegmentSamples = 32;
const liveSamples = 480;
const reportSamples = 240;
/** Of a coach who has hardly moved until then, the lesson wants no more: it is a plank, or small circles of the arms. */
const longestTalkMs = 45_000;
/** At the end of a lesson people walk to their phone, so no segment is made of it. */
const tailZoneMs = 10_000;
/** Before, the person is still finding their place. */
const worstFrameAfterMs = 5000;
/** Comparisons. After a rest, the smoothed score climbs from 0, however well the person does. */
const worstFrameAfterRest = 15;
/** It takes some seconds until somebody counts as standing still. */
const stopTakesMs = 6000;
/** Of the video. When the coach hasn't been seen for longer, a title may have begun, and people rest. */
const coachIsSeenMs = 2000;

/** One published comparison. */
export interface RecordedComparison {
  result: PoseComparisonResult;
  userPose: PoseData;
  /** The coach's of the last seconds. */
  referencePoses: readonly PoseData[];
  videoTimeMs: number;
  targetMotion: number;
  userMotion: number;
  userStill: boolean;
  /** Whether the segment that may close now gets advice. */
  mayAdvise: boolean;
}

/** Turns the comparisons of a session into samples, segments with advice, and the report. */
export class TrainingAnalysisRecorder {
  #session?: Recording | undefined;
  #videoDurationMs?: number | undefined;

  constructor(
    private readonly clock: Clock,
    private readonly copy: LocalCoachingCopy,
  ) {}

  /** For a new session; one that was only paused goes on. */
  start(videoDurationMs?: number) {
    this.#session = newRecording(this.clock.now());
    this.#videoDurationMs = videoDurationMs;
  }

  /** The length of the video is often known only after it has begun. */
  updateVideoDurationMs(videoDurationMs?: number) {
    if (videoDurationMs && videoDurationMs > 0) this.#videoDurationMs = videoDurationMs;
  }

  isInTailZone(videoTimeMs: number): boolean {
    const duration = this.#videoDurationMs ?? 0;
    return duration > 0 && videoTimeMs >= duration - tailZoneMs;
  }

  get currentSegmentSamples(): readonly TrainingComparisonSample[] {
    return [...(this.#session?.segmentBuffer ?? [])];
  }

  /** Returns the segment that this comparison closed. */
  record(comparison: RecordedComparison): TrainingAnalysisSegment | undefined {
    const now = this.clock.now();
    const session = (this.#session ??= newRecording(now));
    const { result, videoTimeMs, mayAdvise } = comparison;

    session.hasBegun ||= isTargetMoving(comparison) || now - session.startedAt > longestTalkMs;
    const isResting = comparison.userStill || isPausing(comparison);
    session.comparisonsSinceRest = isResting ? 0 : session.comparisonsSinceRest + 1;
    if (comparison.userStill) {
      session.lows = session.lows.filter((low) => low.at < now - stopTakesMs); // They were just stopping then.
    } else {
      noteAsymmetry(session, result);
      const isInSwing = session.comparisonsSinceRest >= worstFrameAfterRest;
      if (isInSwing && now - session.startedAt >= worstFrameAfterMs) keepWorstFrame(session, now, comparison);
    }

    const sample = sampleFromResult(result, { ...comparison, timestamp: now });
    keepForReport(session, sample);

    const isInTailZone = this.isInTailZone(videoTimeMs);
    if (isInTailZone !== session.isInTailZone) {
      session.isInTailZone = isInTailZone;
      session.segmentBuffer = [];
      session.segmentStartedAt = now;
    }
    if (isInTailZone) return undefined;

    session.segmentBuffer.push(sample);
    const isFull = now - session.segmentStartedAt >= segmentMs && session.segmentBuffer.length >= segmentSamples;
    return isFull ? this.#closeSegment(session, now, mayAdvise && session.hasBegun) : undefined;
  }

  /** Nothing if nothing was recorded. Also for a look in between: recording can go on afterwards. */
  finish(): TrainingAnalysisReport | undefined {
    const session = this.#session;
    if (!session || session.liveSamples.length === 0) return undefined;

    const now = this.clock.now();
    const last = session.segmentBuffer.at(-1);
    const isWorthASegment = session.segmentBuffer.length >= segmentSamples && !this.isInTailZone(last!.videoTimeMs);
    const samples = downsample(session.liveSamples, reportSamples);
    const report = trainingAnalysisReport({
      startedAt: session.startedAt,
      endedAt: now,
      samples,
      segments: isWorthASegment ? [...session.segments, this.#segmentOf(session, now, false)] : [...session.segments],
      summary: localReportSummary(samples),
      symmetryScore: symmetryScore(session.asymmetryCount, session.asymmetrySum),
    });
    // Whoever stood there for long has less than that in all: nobody reads of a lowest score above their own.
    const frame = session.lows.at(-1)?.frame;
    return frame && frame.score <= percent(report.averageScore) ? { ...report, worstFrame: frame } : report;
  }

  #closeSegment(session: Recording, now: number, mayAdvise: boolean): TrainingAnalysisSegment {
    const segment = this.#segmentOf(session, now, mayAdvise);
    session.segments.push(segment);
    session.lastSegmentLowActivity = isLowActivity(session.segmentBuffer);
    session.segmentBuffer = [];
    session.segmentStartedAt = now;
    return segment;
  }

  #segmentOf(session: Recording, now: number, mayAdvise: boolean): TrainingAnalysisSegment {
    const { segmentBuffer: samples, segmentStartedAt: startedAt, lastSegmentLowActivity } = session;
    const lowActivity = isLowActivity(samples);
    const jointSums = sumJoints(samples);
    return trainingAnalysisSegment({
      startedAt,
      endedAt: now,
      startVideoMs: samples[0]!.videoTimeMs,
      endVideoMs: samples.at(-1)!.videoTimeMs,
      samples: downsample(samples, storedSegmentSamples).map(compactSample),
      jointSums,
      suggestions: samples.flatMap((sample) => sample.suggestions),
      advice: mayAdvise
        ? localSegmentAdvice(this.copy, { samples, jointSums, lowActivity, lastSegmentLowActivity })
        : '',
    });
  }
}

interface Recording {
  readonly startedAt: number;
  readonly segments: TrainingAnalysisSegment[];
  /** Of the whole training, evenly spread: every one at first, every second one after some minutes, and so on. */
  liveSamples: TrainingComparisonSample[];
  sampleCount: number;
  samplesPerKept: number;
  segmentBuffer: TrainingComparisonSample[];
  segmentStartedAt: number;
  lastSegmentLowActivity: boolean;
  isInTailZone: boolean;
  /** Before, the coach only talks, and whoever stands there, too, would be praised for it. */
  hasBegun: boolean;
  comparisonsSinceRest: number;
  asymmetryCount: number;
  asymmetrySum: number;
  /** The worst moments so far, each worse than the one before */
  lows: { at: number; score: number; frame: WorstFrame }[];
}

function newRecording(now: number): Recording {
  return {
    startedAt: now,
    segments: [],
    liveSamples: [],
    sampleCount: 0,
    samplesPerKept: 1,
    segmentBuffer: [],
    segmentStartedAt: now,
    lastSegmentLowActivity: false,
    isInTailZone: false,
    hasBegun: false,
    comparisonsSinceRest: Infinity,
    asymmetryCount: 0,
    asymmetrySum: 0,
    lows: [],
  };
}

/** Dropping the oldest instead would make the score of a long lesson that of its last minutes. */
function keepForReport(session: Recording, sample: TrainingComparisonSample) {
  if (session.sampleCount++ % session.samplesPerKept !== 0) return;
  session.liveSamples.push(compactSample(sample));
  if (session.liveSamples.length <= liveSamples) return;
  session.liveSamples = session.liveSamples.filter((_, index) => index % 2 === 0);
  session.samplesPerKept *= 2;
}

function noteAsymmetry(session: Recording, { jointAnglesDifference }: PoseComparisonResult) {
  const asymmetry = asymmetryDeg(jointAnglesDifference);
  if (asymmetry === undefined) return;
  session.asymmetryCount++;
  session.asymmetrySum += asymmetry;
}

function keepWorstFrame({ lows }: Recording, now: number, comparison: RecordedComparison) {
  const { result, referencePoses, userPose, videoTimeMs } = comparison;
  if (videoTimeMs - (referencePoses.at(-1)?.videoTimeMs ?? 0) > coachIsSeenMs) return;
  // Of hundreds of pictures, one is always compared badly: its own score would tell good followers of 17 points.
  const score = result.smoothedScore ?? result.similarityScore;
  if (lows.length > 0 && lows.at(-1)!.score <= score) return;
  const frame = worstFrame(result, referencePoses, userPose, videoTimeMs);
  if (frame) lows.push({ at: now, score, frame });
}
