import { mean } from '../../platform/numbers';
import type { JointDifferences } from '../pose_types';

export type JointAdjustDirection = 'align' | 'bendMore' | 'extendMore';

const flexionJoints = ['leftElbow', 'rightElbow', 'leftKnee', 'rightKnee'];

/** What a person should do about a joint. Differences are the person's angle minus the reference's, in degrees. */
export const JointAngleCoaching = {
  isSignificant: (difference: number) => Math.abs(difference) >= 15,

  /** The joints with their differences. Equals keep their order. */
  worstFirst: (differences: JointDifferences) =>
    Object.entries(differences).sort(([, a], [, b]) => Math.abs(b) - Math.abs(a)),

  directionFor(joint: string, difference: number): JointAdjustDirection | undefined {
    if (!JointAngleCoaching.isSignificant(difference)) return undefined;
    if (!flexionJoints.includes(joint)) return 'align';
    return difference > 0 ? 'bendMore' : 'extendMore';
  },

  /** Whether elbows and knees were, all in all, too open or too bent. Takes one map of differences for each sample. */
  dominantFlexionDirection(samples: readonly JointDifferences[]): JointAdjustDirection | undefined {
    const differences = samples.flatMap((sample) =>
      flexionJoints.flatMap((joint) => (joint in sample ? [sample[joint]!] : [])),
    );
    const average = mean(differences);
    if (!(Math.abs(average) >= 8)) return undefined; // Without any difference the average is not a number.
    return average > 0 ? 'bendMore' : 'extendMore';
  },
};
