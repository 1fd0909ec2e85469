import { clamp } from '../../platform/numbers';
import type { LocalCoachingCopy } from '../coach/local_coaching_copy';
import { PoseActionBundle } from '../course/pose_action_bundle';
import type { PoseData } from '../pose_data';
import { nothingCompared, type PoseComparisonResult } from '../pose_types';
import { poseFrameOf } from './body_pose';
import { motionSimilarity } from './motion_similarity';
import { mirrorFeatures, type PoseFeatureVector, toFeatureVector } from './pose_features';
import { evenlySampled, smoothFrames } from './pose_sequence';
import { compareFrames } from './single_frame_comparator';

/** Compares a person with the reference: one pose with one pose, or the movement of the last seconds. */
export class UnifiedPoseComparison {
  constructor(private readonly copy: LocalCoachingCopy) {}

  compareSingleFrame(target: PoseData, user: PoseData, actionBundle = PoseActionBundle.empty): PoseComparisonResult {
    const targetFrame = poseFrameOf(target);
    const userFrame = poseFrameOf(user);
    if (!userFrame) return { ...nothingCompared, suggestions: [this.copy.incompletePose()] };
    if (!targetFrame) return nothingCompared;

    const comparison = compareFrames(targetFrame, userFrame, actionBundle);
    const { score, suggestions, jointAnglesDifference, positionalSimilarity, angularSimilarity, isMirrored } =
      comparison;
    const hints = this.copy.jointAngleHints(jointAnglesDifference, comparison.visibleParts);
    return {
      ...nothingCompared,
      similarityScore: score,
      bestFrameSimilarity: score,
      positionalSimilarity,
      angularSimilarity,
      jointAnglesDifference,
      isMirrored,
      suggestions: [...suggestions.filter((line) => !hints.includes(line)), ...hints].slice(0, 4),
    };
  }

  /** Returns `base`, the comparison of single poses, if the movements can't be compared. */
  compareMotionWindow(
    references: readonly PoseData[],
    users: readonly PoseData[],
    base: PoseComparisonResult,
  ): PoseComparisonResult {
    const motion = compareMotion(references, users);
    if (!motion) return base;

    const similarityScore = clamp(0.72 * motion.similarity + 0.28 * base.bestFrameSimilarity);
    return {
      ...base,
      similarityScore,
      rhythmSimilarity: motion.similarity,
      usesRhythmSimilarity: true,
      isMirrored: motion.isMirrored,
      suggestions: this.copy.motionWindowHints(base.suggestions, similarityScore, motion.similarity),
      urgentRealtimeHint: false,
    };
  }
}

function toMotionFeatures(poses: readonly PoseData[]): PoseFeatureVector[] {
  const frames = evenlySampled(poses.slice(-72), 36).flatMap((pose) => poseFrameOf(pose) ?? []);
  return smoothFrames(frames).flatMap((frame) => toFeatureVector(frame) ?? []);
}

function compareMotion(references: readonly PoseData[], users: readonly PoseData[]) {
  const wanted = toMotionFeatures(references);
  const found = toMotionFeatures(users);
  const direct = motionSimilarity(wanted, found);
  if (direct !== undefined && direct >= 0.72) return { similarity: direct, isMirrored: false };

  const mirrored = motionSimilarity(wanted, found.map(mirrorFeatures));
  if (mirrored !== undefined && mirrored > (direct ?? 0)) return { similarity: mirrored, isMirrored: true };
  return direct === undefined ? undefined : { similarity: direct, isMirrored: false };
}
