import { clamp, mean } from '../platform/numbers';
import { percent, roundHalfAway } from '../platform/rounding';
import { poseFrameOf } from '../pose/compare/body_pose';
import { posesBetween } from '../pose/compare/pose_sequence';
import { compareFrames } from '../pose/compare/single_frame_comparator';
import { PoseActionBundle } from '../pose/course/pose_action_bundle';
import type { PoseData } from '../pose/pose_data';
import type { PoseComparisonResult } from '../pose/pose_types';
import { frameJson, type StickFigureFrame } from './stick_figure_frame';

/** Later than people follow: the coach is looked at about twice a second, and not in each pose of a quick movement. */
const longestLagMs = 4500;

/** A moment as two stick figures, with the joint that was furthest off. */
export type WorstFrame = {
  /** Where the video shows the coach like that. */
  tMs: number;
  /** 0..100 */
  score: number;
  user: StickFigureFrame;
  demo: StickFigureFrame;
  joint?: string;
  /** In degrees, the person's angle minus the reference's. */
  diff?: number;
};

/**
 * Nothing unless both show their torso. Of the coach's last poses it takes the one that fits best: beside the latest,
 * people who follow well but late would look far off.
 */
export function worstFrame(
  result: PoseComparisonResult,
  referencePoses: readonly PoseData[],
  userPose: PoseData,
  videoTimeMs: number,
): WorstFrame | undefined {
  const user = frameJson(userPose);
  if (!user) return undefined;

  const [best] = posesBetween(referencePoses, videoTimeMs - longestLagMs, videoTimeMs)
    .flatMap((pose) => {
      const demo = frameJson(pose);
      if (!demo) return [];
      const match = compareFrames(poseFrameOf(pose)!, poseFrameOf(userPose)!, PoseActionBundle.empty);
      return [{ ...match, demo, tMs: pose.videoTimeMs! }];
    })
    .toSorted((a, b) => b.score - a.score);
  if (!best) return undefined;

  const [worst] = Object.entries(best.jointAnglesDifference)
    .filter(([joint]) => /^(left|right)/.test(joint))
    .sort(([, a], [, b]) => Math.abs(b) - Math.abs(a));
  const score = result.smoothedScore ?? result.similarityScore;
  if (worst && !isTelling(score, worst[1], result.jointAnglesDifference[worst[0]])) return undefined;
  const { tMs, demo } = best;
  return { tMs, score: percent(score), user, demo, ...(worst && { joint: worst[0], diff: roundHalfAway(worst[1]) }) };
}

/**
 * A single picture may be seen wrong, or the coach not in the pose that is due: what is far off was so just before, too.
 * Where nothing is off, a low score only tells that the person has just stopped.
 */
function isTelling(score: number, difference: number, before = difference) {
  const degrees = Math.abs(difference);
  if (degrees < 15) return score >= 0.7;
  return degrees < 30 || before / difference >= 0.5;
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
