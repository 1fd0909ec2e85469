import type { TrainingComparisonSample } from './training_analysis';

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

export interface JointAverage {
  readonly joint: string;
  readonly average: number;
  /** Of the differences without their signs. */
  readonly absoluteAverage: number;
}

export function sumJoints(samples: readonly TrainingComparisonSample[]): JointSum[] {
  const sums = samples.flatMap(({ videoTimeMs, jointAnglesDifference }) =>
    Object.entries(jointAnglesDifference).map(([joint, difference]) => ({
      joint,
      videoTimeMs: Math.floor(videoTimeMs / 1000) * 1000,
      count: 1,
      sum: difference,
      absoluteSum: Math.abs(difference),
    })),
  );
  return merge(sums, ({ joint, videoTimeMs }) => `${joint} ${videoTimeMs}`);
}

/** In the order in which the joints first appeared. */
export function jointAverages(sums: readonly JointSum[]): JointAverage[] {
  return merge(sums, ({ joint }) => joint).map(({ joint, count, sum, absoluteSum }) => {
    return { joint, average: sum / count, absoluteAverage: absoluteSum / count };
  });
}

function merge(sums: readonly JointSum[], keyOf: (sum: JointSum) => string): JointSum[] {
  // Changed in place: a long lesson has tens of thousands of sums.
  const merged = new Map<string, { -readonly [Key in keyof JointSum]: JointSum[Key] }>();
  for (const next of sums) {
    const key = keyOf(next);
    const total = merged.get(key);
    if (total) {
      total.count += next.count;
      total.sum += next.sum;
      total.absoluteSum += next.absoluteSum;
    } else {
      merged.set(key, { ...next });
    }
  }
  return [...merged.values()];
}
