import { clamp, mean, median } from '../../platform/numbers';

/** No score reaches 1: there is always something left to gain. */
const highestScore = 0.995;

/** From the measured similarity to the score that people see: weak poses go down a little, the middle is stretched. */
const displayCurve = [
  [0, 0],
  [0.5, 0.45],
  [0.75, 0.8],
  [0.88, 0.93],
  [0.94, 0.975],
  [1, highestScore],
] as const;

/** The rules that turn similarities into scores. One rule for one purpose, so that all scores of a session compare. */
export const FollowAlongScore = {
  /** The live score out of its parts. A motion score can lift it, never lower it. */
  compose(parts: {
    motionScore: number | undefined;
    delayedSimilarity: number;
    bestFrameSimilarity: number;
    windowSimilarity: number;
    rhythm: number;
  }): number {
    const { motionScore, delayedSimilarity, bestFrameSimilarity, windowSimilarity, rhythm } = parts;
    const raw = clamp(
      0.68 * bestFrameSimilarity + 0.24 * Math.max(windowSimilarity, delayedSimilarity) + 0.08 * rhythm,
    );
    const isLifted = motionScore !== undefined && raw < motionScore;
    return FollowAlongScore.calibrateDisplayScore(isLifted ? 0.94 * raw + 0.06 * motionScore : raw);
  },

  calibrateDisplayScore(similarity: number): number {
    const x = clamp(similarity);
    const end = displayCurve.findIndex(([to]) => to > 0 && x <= to);
    const [x0, y0] = displayCurve[end - 1]!;
    const [x1, y1] = displayCurve[end]!;
    return y0 + ((x - x0) / (x1 - x0)) * (y1 - y0);
  },

  /** The score of a segment or a whole session out of the scores of its samples. */
  aggregateSegment(scores: readonly number[]): number {
    if (scores.length === 0) return 0;
    const clamped = scores.map((score) => clamp(score));
    return clamp(0.7 * median(clamped) + 0.3 * mean(clamped), 0, highestScore);
  },

  /** Two seconds too early or too late cost nothing. */
  timingFromOffset(offsetMs: number): number {
    const excess = Math.max(0, Math.abs(offsetMs) - 2000) / 1200;
    return Math.max(0.52, Math.exp(-0.5 * excess ** 2));
  },

  /** How far timing can be trusted: it says nothing until the pose itself matches reasonably. */
  timingConfidence(similarity: number): number {
    return clamp((similarity - 0.35) / 0.23);
  },

  gatedTimingFromOffset(offsetMs: number, similarity: number): number {
    return FollowAlongScore.timingFromOffset(offsetMs) * FollowAlongScore.timingConfidence(similarity);
  },

  /** How far scoring has settled in after its start, 0..1. */
  readinessFrom(elapsedMs: number, alreadyReady: boolean): number {
    if (alreadyReady) return 1;
    const missing = 1 - clamp(Math.trunc(elapsedMs) / 4000);
    return 1 - missing ** 3;
  },
};
