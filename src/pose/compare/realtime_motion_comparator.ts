import type { LocalCoachingCopy } from '../coach/local_coaching_copy';
import { PoseActionBundle } from '../course/pose_action_bundle';
import type { PoseData } from '../pose_data';
import type { PoseComparisonResult } from '../pose_types';
import { FollowAlongScore } from './follow_along_score';
import { fewestMotionPoses } from './motion_similarity';
import { evenlySampled, posesBetween } from './pose_sequence';
import { SlidingWindowPoseComparison, userLagMs } from './sliding_window_pose_comparison';
import type { UnifiedPoseComparison } from './unified_pose_comparison';

const motionWindowMs = 3000;
const motionUpdateMs = 1200;
/** The coach is looked at every half second, so that some pose is this near. Further away the joints are elsewhere. */
const timelyMs = 280;

/** Scores how a person follows the video right now, from their pose, its timing and the movement of the last seconds. */
export class RealtimeMotionComparator {
  readonly #slidingWindow: SlidingWindowPoseComparison;
  #lastMotion: { at: number; score: number | undefined } | undefined;
  #motionReady = false;

  constructor(
    private readonly comparison: Pick<UnifiedPoseComparison, 'compareSingleFrame' | 'compareMotionWindow'>,
    private readonly copy: LocalCoachingCopy,
  ) {
    this.#slidingWindow = new SlidingWindowPoseComparison(comparison, copy);
  }

  /** Enough poses have come in to judge movement. */
  get motionReady() {
    return this.#motionReady;
  }

  reset() {
    this.#slidingWindow.reset();
    this.#lastMotion = undefined;
    this.#motionReady = false;
  }

  /** `base` compares the latest reference pose with `userPose`. The lists are in the order of time. */
  compare(moment: {
    videoTimeMs: number;
    base: PoseComparisonResult;
    now: number;
    referencePoses: readonly PoseData[];
    userPose: PoseData;
    userWindow: readonly PoseData[];
    /** The kinds of movement that are on in the lesson now. */
    bundle?: PoseActionBundle;
  }): PoseComparisonResult {
    const { now, referencePoses, userPose, userWindow, bundle = PoseActionBundle.empty } = moment;
    const expectedMs = moment.videoTimeMs - userLagMs;
    const window = this.#slidingWindow.compare({ ...moment, bundle });
    const expectedPose = nearestPose(referencePoses, expectedMs);
    if (!expectedPose) return window;

    const delayed = this.comparison.compareSingleFrame(expectedPose, userPose, bundle);
    // Phones that are too slow for that would tell good followers that their joints are far off.
    const isTimely = Math.abs(expectedPose.videoTimeMs! - expectedMs) <= timelyMs;
    this.#motionReady ||= referencePoses.length >= fewestMotionPoses && userWindow.length >= fewestMotionPoses;
    this.#updateMotion(posesBetween(referencePoses, expectedMs - motionWindowMs, expectedMs), userWindow, delayed, now);
    if (this.#lastMotion && now - this.#lastMotion.at > 2 * motionWindowMs) this.#lastMotion = undefined;
    const motionScore = this.#lastMotion?.score;

    const rhythm = window.usesRhythmSimilarity ? window.rhythmSimilarity : delayed.similarityScore;
    return {
      similarityScore: FollowAlongScore.compose({
        motionScore,
        delayedSimilarity: delayed.similarityScore,
        bestFrameSimilarity: window.bestFrameSimilarity,
        windowSimilarity: window.similarityScore,
        rhythm,
      }),
      bestFrameSimilarity: window.bestFrameSimilarity,
      rhythmSimilarity: rhythm,
      usesRhythmSimilarity: window.usesRhythmSimilarity,
      jointAnglesDifference: isTimely ? delayed.jointAnglesDifference : {},
      positionalSimilarity: delayed.positionalSimilarity,
      angularSimilarity: delayed.angularSimilarity,
      isMirrored: delayed.isMirrored || window.isMirrored,
      suggestions: this.copy.motionHints(window.suggestions, motionScore, window.rhythmSimilarity),
      urgentRealtimeHint: false,
    };
  }

  /** Movement changes slowly and costs the most to compare, so that its score is renewed only now and then. */
  #updateMotion(references: readonly PoseData[], users: readonly PoseData[], base: PoseComparisonResult, now: number) {
    if (this.#lastMotion && now - this.#lastMotion.at < motionUpdateMs) return;
    if (references.length < fewestMotionPoses || users.length < fewestMotionPoses) return;
    const motion = this.comparison.compareMotionWindow(evenlySampled(references, 8), evenlySampled(users, 12), base);
    this.#lastMotion = { at: now, score: motion.usesRhythmSimilarity ? motion.rhythmSimilarity : undefined };
  }
}

function nearestPose(poses: readonly PoseData[], videoTimeMs: number): PoseData | undefined {
  let nearest: PoseData | undefined;
  let smallestGap = Infinity;
  for (const pose of poses) {
    const gap = pose.videoTimeMs === undefined ? Infinity : Math.abs(pose.videoTimeMs - videoTimeMs);
    if (gap < smallestGap) [nearest, smallestGap] = [pose, gap];
  }
  return nearest;
}
