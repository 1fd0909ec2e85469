import { handsAndFeet, type PoseLandmarkType } from '../pose_data';
import {
  angleRadians,
  bodyLandmarks,
  type JointKey,
  limbJoints,
  middle,
  mirrorPartner,
  type Place,
  type PoseFrame,
  type PosePoint,
  toPoseFrame,
} from '../pose_types';
import { oncePer } from './once_per';

/** A pose made comparable: the middle of the body lies at 0 and its widest part measures 1. */
export interface BodyPose {
  /** Those of the body's landmarks that the camera was sure of. */
  readonly points: PoseFrame['landmarks'];
  /** In degrees, for the joints in sight. */
  readonly angles: ReadonlyMap<JointKey, number>;
  readonly visibleParts: PoseFrame['visibleParts'];
}

/** Below this, in pixels, a body has no size. */
const smallestScale = 0.000001;

// Worked out once: the same pose is compared with many others.
export const poseFrameOf = oncePer(toPoseFrame);
export const bodyPoseOf = oncePer(toBodyPose);
export const mirroredPoseOf = oncePer(mirrorBodyPose);

/** Nothing if too little of the body is in sight. */
function toBodyPose(frame: PoseFrame): BodyPose | undefined {
  const seen = [...frame.landmarks.values()].filter(isTrusted);
  if (seen.length < 6) return undefined;

  const find = (type: PoseLandmarkType) => {
    const point = frame.landmarks.get(type);
    return point && isTrusted(point) ? point : undefined;
  };
  const [leftShoulder, rightShoulder] = [find('leftShoulder'), find('rightShoulder')];
  const [leftHip, rightHip] = [find('leftHip'), find('rightHip')];

  const centre = middle(leftHip, rightHip) ?? middle(leftShoulder, rightShoulder) ?? middleOfAll(seen);
  const torsoLength = distance(leftShoulder, leftHip) || distance(rightShoulder, rightHip);
  const size = Math.max(distance(leftShoulder, rightShoulder), distance(leftHip, rightHip), torsoLength);
  const scale = size > smallestScale ? size : Math.max(...seen.map((point) => distance(point, centre)));
  if (scale <= smallestScale) return undefined;

  const points = new Map<PoseLandmarkType, PosePoint>();
  for (const type of bodyLandmarks) {
    const point = find(type);
    if (!point) continue;
    const { x, y, z, visibility } = point;
    points.set(type, { type, x: (x - centre.x) / scale, y: (y - centre.y) / scale, z: z / scale, visibility });
  }
  return { points, angles: anglesOf(points), visibleParts: frame.visibleParts };
}

/** The same pose with left and right exchanged. */
function mirrorBodyPose({ points, angles, visibleParts }: BodyPose): BodyPose {
  return {
    points: new Map(
      Array.from(points.values(), (point) => {
        const type = mirrorPartner(point.type);
        return [type, { ...point, type, x: -point.x }];
      }),
    ),
    angles: new Map(Array.from(angles, ([joint, angle]) => [mirrorPartner(joint), angle])),
    visibleParts,
  };
}

/** How far the wrist is above the shoulder, in body units. */
export function armRaise({ points }: BodyPose, side: 'left' | 'right'): number | undefined {
  const shoulder = points.get(`${side}Shoulder`);
  const wrist = points.get(`${side}Wrist`);
  return shoulder && wrist && shoulder.y - wrist.y;
}

function anglesOf(points: BodyPose['points']): BodyPose['angles'] {
  const angles = new Map<JointKey, number>();
  for (const joint of limbJoints) {
    const [first, vertex, last] = [points.get(joint.first), points.get(joint.vertex), points.get(joint.last)];
    if (first && vertex && last) angles.set(joint.vertex, degrees(angleRadians(first, vertex, last)));
  }

  const shoulders = middle(points.get('leftShoulder'), points.get('rightShoulder'));
  const hips = middle(points.get('leftHip'), points.get('rightHip'));
  if (shoulders && hips) {
    angles.set('torso', degrees(Math.atan2(Math.abs(shoulders.x - hips.x), Math.abs(shoulders.y - hips.y))));
  }
  return angles;
}

const largeJoint = /Shoulder|Elbow|Hip|Knee/;

function isTrusted({ type, visibility }: PosePoint): boolean {
  if (largeJoint.test(type)) return visibility >= 0.5;
  return visibility >= (handsAndFeet.has(type) ? 0.6 : 0.55);
}

function degrees(radians: number): number {
  return (radians / Math.PI) * 180;
}

function distance(a: Place | undefined, b: Place | undefined): number {
  return a && b ? Math.sqrt((a.x - b.x) ** 2 + (a.y - b.y) ** 2) : 0;
}

function middleOfAll(points: Place[]): Place {
  const sum = points.reduce((total, point) => ({ x: total.x + point.x, y: total.y + point.y }));
  return { x: sum.x / points.length, y: sum.y / points.length };
}
