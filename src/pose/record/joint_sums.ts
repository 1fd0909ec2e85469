import type { JointSum, TrainingComparisonSample } from './training_analysis';

export interface JointAverage {
  readonly joint: string;
  readonly average: number;
  /** Of the differences without their signs. */
  readonly absoluteAverage: number;
}

/** Without moments of rest: whoever stands there doesn't bend their knees too little. */
export function sumJoints(samples: readonly TrainingComparisonSample[]): JointSum[] {
  const moving = samples.filter((sample) => !sample.userStill);
  const sums = moving.flatMap(({ videoTimeMs, jointAnglesDifference }) =>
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

/** The joint that was furthest off. */
export function weakestJoint(sums: readonly JointSum[]): JointAverage | undefined {
  return jointAverages(sums)
    .filter((joint) => joint.absoluteAverage > 0)
    .sort((a, b) => b.absoluteAverage - a.absoluteAverage)[0];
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
