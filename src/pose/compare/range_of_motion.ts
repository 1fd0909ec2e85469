import { mean } from '../../platform/numbers';
import { findLandmark, type PoseData } from '../pose_data';
import { bodyLandmarks, type Place } from '../pose_types';
import { isDrawable } from './body_checks';
import { oncePer } from './once_per';

type Poses = readonly PoseData[];

/** In sizes of the body. With less, somebody only sways. */
export const leastRange = 0.1;
/** Those that show how large a body is seen, whatever its arms do. */
export const bodyBox: readonly string[] = bodyLandmarks.filter((type) => !/Elbow|Wrist/.test(type));

/** What is seen of a body: its joints, in the order of `bodyLandmarks`, and its size. */
export const bodyOf = oncePer(({ landmarks }: PoseData) => {
  const seen = landmarks.filter(isDrawable);
  return {
    joints: bodyLandmarks.map((joint) => findLandmark(seen, joint)),
    size: diagonal(seen.filter(({ type }) => bodyBox.includes(type))),
  };
});

/** How far the joints that move most travel during these poses, in sizes of the body. */
export function rangeOfMotion(poses: Poses, wanted: readonly string[] = bodyLandmarks): number {
  const bodies = poses.map(bodyOf);
  const sizes = bodies.map(({ size }) => size).filter((size) => size > 0);
  const ways = bodyLandmarks
    .flatMap((type, index) => (wanted.includes(type) ? [index] : []))
    .map((index) => bodies.map(({ joints }) => joints[index]).filter((joint) => joint !== undefined))
    .filter((places) => places.length > 0)
    .map(diagonal)
    .toSorted((a, b) => b - a);
  return sizes.length && ways.length ? mean(ways.slice(0, 4)) / mean(sizes) : 0;
}

/** The poses before and after the largest step. It may be a cut, after which the coach stands elsewhere in the picture. */
export function aroundLargestStep(poses: Poses): [Poses, Poses] {
  const steps = poses.slice(1).map((pose, index) => rangeOfMotion([poses[index]!, pose]));
  const cut = steps.indexOf(Math.max(...steps)) + 1;
  return [poses.slice(0, cut), poses.slice(cut)];
}

/** How far the joints move in half a second on average, as a part of the picture's diagonal. */
export function averagePoseMotion(poses: Poses): number {
  return poses.length < 2 ? 0 : mean(poses.slice(1).map((pose, index) => poseMotion(poses[index]!, pose)));
}

function poseMotion(before: PoseData, after: PoseData): number {
  const scale = Math.hypot(after.imageSize.width, after.imageSize.height);
  const milliseconds = after.timestamp - before.timestamp;
  const ways = bodyLandmarks.flatMap((joint) => {
    const [from, to] = [findLandmark(before.landmarks, joint), findLandmark(after.landmarks, joint)];
    return from && to ? [Math.hypot(to.x - from.x, to.y - from.y)] : [];
  });
  return ways.length && scale > 0 && milliseconds > 0 ? (mean(ways) / scale) * (500 / milliseconds) : 0;
}

function diagonal(places: readonly Place[]): number {
  return Math.hypot(span(places.map(({ x }) => x)), span(places.map(({ y }) => y)));
}

export const span = (values: number[]) => (values.length ? Math.max(...values) - Math.min(...values) : 0);
