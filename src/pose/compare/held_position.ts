import type { PoseData } from '../pose_data';
import { bodyLandmarks } from '../pose_types';
import { type BodyPose, bodyPoseOf, mirroredPoseOf, poseFrameOf } from './body_pose';
import { aroundLargestStep, leastRange, rangeOfMotion } from './range_of_motion';

/** Between two looks at the coach, in sizes of the body. Whoever moves more is on the way. */
const mostSway = 0.05;
/** In body units. With less, it is the same position with a hand put elsewhere. */
const leastWay = 0.2;
/** How much nearer people may be to its beginning than to its end, in parts of the coach's way: a fifth of it is enough. */
const mostBehind = 0.6;
/** In body units. A cut to another view of the same position changes no more. */
const mostCutChange = 0.1;
/** Slow phones see the coach so rarely that a movement can look like a cut. */
const fewestLooks = 5;

/**
 * While the coach holds a position there is no movement to compare, and most positions resemble standing: whoever just
 * stands there would score. So people must have left the position that the coach left.
 */
export class HeldPosition {
  #held: PoseData | undefined;
  #left: PoseData | undefined;
  #latest: PoseData | undefined;

  /** Takes the latest pose of the coach. */
  follow(coach: PoseData) {
    const before = this.#latest;
    this.#latest = coach;
    if (!before || before === coach || rangeOfMotion([before, coach]) > mostSway) return;
    if (this.#held && wayBetween(this.#held, coach) < leastWay) return;
    this.#left = this.#held;
    this.#held = coach;
  }

  /** In doubt they did: joints out of view are as far from one position as from the other. */
  isTakenBy(person: PoseData): boolean {
    if (!this.#held || !this.#left) return true;
    const behind = wayBetween(this.#held, person) - wayBetween(this.#left, person);
    return behind < mostBehind * wayBetween(this.#left, this.#held);
  }
}

/** Whether the coach stays in a position. A cut in the video may show it elsewhere or larger. */
export function isHeld(coach: readonly PoseData[]): boolean {
  if (rangeOfMotion(coach) < leastRange) return true;
  const [before, after] = aroundLargestStep(coach);
  return (
    coach.length >= fewestLooks &&
    Math.max(rangeOfMotion(before), rangeOfMotion(after)) <= mostSway &&
    wayBetween(before.at(-1)!, after[0]!) < mostCutChange
  );
}

/** How far apart the joints are that both poses show. */
function wayBetween(a: PoseData, b: PoseData): number {
  const [from, to] = [a, b].map(poseFrameOf).map((frame) => frame && bodyPoseOf(frame));
  return from && to ? Math.min(way(from, to), way(from, mirroredPoseOf(to))) : 0;
}

function way(from: BodyPose, to: BodyPose): number {
  let sum = 0;
  for (const type of bodyLandmarks) {
    const [before, after] = [from.points.get(type), to.points.get(type)];
    if (before && after) sum += Math.hypot(after.x - before.x, after.y - before.y);
  }
  return sum / bodyLandmarks.length;
}
