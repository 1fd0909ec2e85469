import { mean } from '../platform/numbers';
import { isDrawable } from '../pose/body_checks';
import { findLandmark, type PoseData } from '../pose/pose_data';
import { bodyLandmarks, middle, mirrorPartner } from '../pose/pose_types';

type Poses = readonly PoseData[];
type Place = { x: number; y: number };
type Joint = (typeof bodyLandmarks)[number];

/** Those that show how large a body is seen, whatever its arms do. */
const bodyBox: readonly string[] = bodyLandmarks.filter((type) => !/Elbow|Wrist/.test(type));

/** How far the joints that move most travel during these poses, in sizes of the body. */
export function rangeOfMotion(poses: Poses): number {
  const seen = poses.map(({ landmarks }) => landmarks.filter(isDrawable));
  const sizes = seen
    .map((landmarks) => diagonal(landmarks.filter(({ type }) => bodyBox.includes(type))))
    .filter((size) => size > 0);
  const ways = bodyLandmarks
    .map((joint) => seen.flatMap((landmarks) => findLandmark(landmarks, joint) ?? []))
    .filter((places) => places.length > 0)
    .map(diagonal)
    .toSorted((a, b) => b - a);
  return sizes.length && ways.length ? mean(ways.slice(0, 4)) / mean(sizes) : 0;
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

/**
 * How much of the movement the same parts of the body make, however far and when they move: from 0 to 1. Left and right may
 * be exchanged.
 */
export function likenessOfMovement(one: Poses, other: Poses): number {
  const [a, b] = [sharesOfMovement(one), sharesOfMovement(other)];
  const inCommon = (partner: (joint: Joint) => Joint) =>
    bodyLandmarks.reduce((sum, joint) => sum + Math.min(a[joint], b[partner(joint)]), 0);
  return Math.max(
    inCommon((joint) => joint),
    inCommon(mirrorPartner),
  );
}

/** How the movement is spread over the joints. They are seen from the hips, which themselves only rise and sink. */
function sharesOfMovement(poses: Poses): Record<Joint, number> {
  const ways = bodyLandmarks.map((joint) => {
    const places = poses.flatMap(({ landmarks }): Place[] => {
      const hips = middle(findLandmark(landmarks, 'leftHip'), findLandmark(landmarks, 'rightHip'));
      const place = findLandmark(landmarks, joint);
      if (!hips || !place || !isDrawable(place)) return [];
      return [joint.endsWith('Hip') ? { x: 0, y: hips.y } : { x: place.x - hips.x, y: place.y - hips.y }];
    });
    return [joint, diagonal(places)] as const;
  });
  const total = ways.reduce((sum, [, way]) => sum + way, 0) || 1;
  return Object.fromEntries(ways.map(([joint, way]) => [joint, way / total])) as Record<Joint, number>;
}

function diagonal(places: readonly Place[]): number {
  return Math.hypot(span(places.map(({ x }) => x)), span(places.map(({ y }) => y)));
}

const span = (values: number[]) => (values.length ? Math.max(...values) - Math.min(...values) : 0);
