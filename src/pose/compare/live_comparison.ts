import type { LocalCoachingCopy } from '../coach/local_coaching_copy';
import type { PoseActionBundle } from '../course/pose_action_bundle';
import type { PoseData } from '../pose_data';
import type { PoseComparisonResult } from '../pose_types';
import { ActivityGate } from './activity_gate';
import { PoseComparisonStabilizer } from './pose_comparison_stabilizer';
import { RealtimeMotionComparator } from './realtime_motion_comparator';
import { RollingScoreTracker } from './rolling_score_tracker';
import { UnifiedPoseComparison } from './unified_pose_comparison';

/** From poses to the score that people see: how they stand, how they moved, whether they moved at all, all smoothed. */
export class LiveComparison {
  readonly activity = new ActivityGate();
  readonly #comparison: UnifiedPoseComparison;
  readonly #comparator: RealtimeMotionComparator;
  readonly #stabilizer: PoseComparisonStabilizer;
  readonly #rollingScore = new RollingScoreTracker();

  constructor(copy: LocalCoachingCopy) {
    this.#comparison = new UnifiedPoseComparison(copy);
    this.#comparator = new RealtimeMotionComparator(this.#comparison, copy);
    this.#stabilizer = new PoseComparisonStabilizer(copy);
  }

  /** Whether there has been enough to compare movements, not only poses. */
  get motionReady() {
    return this.#comparator.motionReady;
  }

  /** `referencePose` is the latest one. The lists are in the order of time. */
  compare(moment: {
    now: number;
    videoTimeMs: number;
    bundle: PoseActionBundle;
    referencePose: PoseData;
    referencePoses: readonly PoseData[];
    userPose: PoseData;
    userPoses: readonly PoseData[];
  }): PoseComparisonResult {
    const { now, bundle, referencePose, userPose, userPoses } = moment;
    const base = this.#comparison.compareSingleFrame(referencePose, userPose, bundle);
    const motion = this.#comparator.compare({ ...moment, base, userWindow: userPoses });
    const { isYetToBegin } = this.activity;
    const gated = this.activity.apply(motion, moment);
    if (isYetToBegin || this.activity.isStill) this.forget(); // Nothing of the old score may shine through.

    const stable = this.#stabilizer.stabilize(gated, now);
    return {
      ...stable,
      similarityScore: this.#rollingScore.add(now, stable.similarityScore),
      instantScore: gated.similarityScore,
      smoothedScore: stable.similarityScore,
    };
  }

  /** The next comparison is like the first. */
  forget() {
    this.#comparator.reset();
    this.#stabilizer.reset();
    this.#rollingScore.reset();
  }
}
