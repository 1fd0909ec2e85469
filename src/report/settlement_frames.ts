import { clamp, mean } from '../platform/numbers';
import { percent, roundHalfAway } from '../platform/rounding';
import { poseFrameOf } from '../pose/compare/body_pose';
import { compareFrames } from '../pose/compare/single_frame_comparator';
import { PoseActionBundle } from '../pose/course/pose_action_bundle';
import type { PoseData } from '../pose/pose_data';
import type { PoseComparisonResult } from '../pose/pose_types';
import { frameJson, type StickFigureFrame } from './stick_figure_frame';

/** A moment as two stick figures, with the joint that was furthest off. */
export type WorstFrame = {
  tMs: number;
  /** 0..100 */
  score: number;
  user: StickFigureFrame;
  demo: StickFigureFrame;
  joint?: string;
  /** In degrees, the person's angle minus the reference's. */
  diff?: number;
};

/** Nothing unless both show their torso. */
export function worstFrame(
  result: PoseComparisonResult,
  referencePose: PoseData,
  userPose: PoseData,
  videoTimeMs: number,
): WorstFrame | undefined {
  const user = frameJson(userPose);
  const demo = frameJson(referencePose);
  if (!user || !demo) return undefined;

  const [worst] = Object.entries(differencesBetween(referencePose, userPose))
    .filter(([joint]) => /^(left|right)/.test(joint))
    .sort(([, a], [, b]) => Math.abs(b) - Math.abs(a));
  const score = percent(result.instantScore ?? result.similarityScore);
  return { tMs: videoTimeMs, score, user, demo, ...(worst && { joint: worst[0], diff: roundHalfAway(worst[1]) }) };
}

/** Those of a result won't do: people follow a little late, so it compares them with an earlier pose of the coach. */
function differencesBetween(referencePose: PoseData, userPose: PoseData) {
  const [reference, user] = [poseFrameOf(referencePose), poseFrameOf(userPose)];
  return reference && user ? compareFrames(reference, user, PoseActionBundle.empty).jointAnglesDifference : {};
}

/** By how many degrees the left side was off differently from the right one. Nothing if no joint was seen on both. */
export function asymmetryDeg(differences: PoseComparisonResult['jointAnglesDifference']): number | undefined {
  const pairs = ['Shoulder', 'Elbow', 'Hip', 'Knee'].flatMap((joint) => {
    const left = differences[`left${joint}`];
    const right = differences[`right${joint}`];
    return left === undefined || right === undefined ? [] : [Math.abs(Math.abs(left) - Math.abs(right))];
  });
  return pairs.length > 0 ? mean(pairs) : undefined;
}

/** 0..1, from the sum of so many asymmetries. Nothing if they are too few to tell. */
export function symmetryScore(count: number, sumDeg: number): number | undefined {
  return count < 20 ? undefined : clamp(1 - sumDeg / count / 30);
}
