import { clamp } from '../platform/numbers';
import { type PoseData, type PoseLandmarkData, type PoseLandmarkType, poseLandmarkTypes } from './pose_data';

const sides: Record<string, string> = { left: 'right', right: 'left', Left: 'Right', Right: 'Left' };
const otherSides = new Map<string, string>(
  poseLandmarkTypes.map((type) => [type, type.replace(/left|right/i, (side) => sides[side]!)]),
);

/** The same landmark or joint on the other side of the body; the nose and the torso are their own partners. */
export function mirrorPartner<Name extends PoseLandmarkType | JointKey>(name: Name): Name {
  return (otherSides.get(name) ?? name) as Name;
}

/** The landmarks that most of the comparison works on. Left and right alternate. */
export const bodyLandmarks = [
  'leftShoulder',
  'rightShoulder',
  'leftElbow',
  'rightElbow',
  'leftWrist',
  'rightWrist',
  'leftHip',
  'rightHip',
  'leftKnee',
  'rightKnee',
  'leftAnkle',
  'rightAnkle',
] as const satisfies PoseLandmarkType[];

/** Enough of a body to tell where it stands. */
export const torsoLandmarks: readonly PoseLandmarkType[] = ['leftShoulder', 'rightShoulder', 'leftHip', 'rightHip'];

/** One landmark in the coordinates of its frame: image pixels, or body units once the frame is normalised. */
export type PosePoint = PoseLandmarkData;

export type BodyPartVisibility = 'upperBody' | 'lowerBody' | 'leftArm' | 'rightArm';

/** One pose as the comparison sees it. */
export interface PoseFrame {
  /** The place in the reference video if the pose has one, else milliseconds since 1970. */
  readonly timestampMs: number;
  readonly landmarks: ReadonlyMap<PoseLandmarkType, PosePoint>;
  readonly visibleParts: ReadonlySet<BodyPartVisibility>;
}

/** A joint is named after the landmark at which its angle is measured. The torso's angle is its lean. */
export type JointKey = (typeof limbJoints)[number]['vertex'] | 'torso';

export const limbJoints = [
  { first: 'leftShoulder', vertex: 'leftElbow', last: 'leftWrist' },
  { first: 'rightShoulder', vertex: 'rightElbow', last: 'rightWrist' },
  { first: 'leftElbow', vertex: 'leftShoulder', last: 'leftHip' },
  { first: 'rightElbow', vertex: 'rightShoulder', last: 'rightHip' },
  { first: 'leftShoulder', vertex: 'leftHip', last: 'leftKnee' },
  { first: 'rightShoulder', vertex: 'rightHip', last: 'rightKnee' },
  { first: 'leftHip', vertex: 'leftKnee', last: 'leftAnkle' },
  { first: 'rightHip', vertex: 'rightKnee', last: 'rightAnkle' },
] as const satisfies { first: PoseLandmarkType; vertex: PoseLandmarkType; last: PoseLandmarkType }[];

/** By joint, named after the person's own side: the person's angle minus the reference's, in degrees. */
export type JointDifferences = Readonly<Record<string, number>>;

/** How well one pose, or one stretch of movement, follows the reference. All scores are 0..1. */
export interface PoseComparisonResult {
  /** The headline score, which the person sees. */
  readonly similarityScore: number;
  /** This frame's score before any smoothing. Only `LiveComparison` fills in this one and the next. */
  readonly instantScore?: number | undefined;
  /** The stabilised score before the rolling window. */
  readonly smoothedScore?: number | undefined;
  readonly jointAnglesDifference: JointDifferences;
  /** Coaching lines; the first is the one to show. */
  readonly suggestions: readonly string[];
  readonly bestFrameSimilarity: number;
  readonly positionalSimilarity: number;
  readonly angularSimilarity: number;
  /** The person's pose fitted better with left and right exchanged. */
  readonly isMirrored: boolean;
  /** Means something only if `usesRhythmSimilarity`. */
  readonly rhythmSimilarity: number;
  readonly usesRhythmSimilarity: boolean;
  /** The first suggestion can't wait: the camera sees too little, or the person should start to move. */
  readonly urgentRealtimeHint: boolean;
}

export const nothingCompared: PoseComparisonResult = {
  similarityScore: 0,
  jointAnglesDifference: {},
  suggestions: [],
  bestFrameSimilarity: 0,
  positionalSimilarity: 0,
  angularSimilarity: 0,
  isMirrored: false,
  rhythmSimilarity: 0,
  usesRhythmSimilarity: false,
  urgentRealtimeHint: false,
};

/** The pose for the comparison, or nothing if it has no landmark to compare. The corners of the mouth are left out. */
export function toPoseFrame(pose: PoseData): PoseFrame | undefined {
  const landmarks = new Map<PoseLandmarkType, PosePoint>();
  for (const landmark of pose.landmarks) {
    if (!landmark.type.startsWith('mouth')) landmarks.set(landmark.type, landmark);
  }
  if (landmarks.size === 0) return undefined;

  const timestampMs = pose.videoTimeMs ?? Math.floor(pose.timestamp);
  return { timestampMs, landmarks, visibleParts: computeVisibleParts(landmarks) };
}

const parts: { part: BodyPartVisibility; landmarks: PoseLandmarkType[]; needed: number }[] = [
  { part: 'upperBody', landmarks: ['leftShoulder', 'rightShoulder', 'leftElbow', 'rightElbow'], needed: 3 },
  {
    part: 'lowerBody',
    landmarks: ['leftHip', 'rightHip', 'leftKnee', 'rightKnee', 'leftAnkle', 'rightAnkle'],
    needed: 3,
  },
  { part: 'leftArm', landmarks: ['leftShoulder', 'leftElbow', 'leftWrist'], needed: 2 },
  { part: 'rightArm', landmarks: ['rightShoulder', 'rightElbow', 'rightWrist'], needed: 2 },
];

export function computeVisibleParts(points: PoseFrame['landmarks']): Set<BodyPartVisibility> {
  const isVisible = (type: PoseLandmarkType) => (points.get(type)?.visibility ?? 0) >= 0.5;
  return new Set(
    parts.filter(({ landmarks, needed }) => landmarks.filter(isVisible).length >= needed).map(({ part }) => part),
  );
}

export type Place = Pick<PosePoint, 'x' | 'y'>;

/** Nothing unless both places are known. */
export function middle(a: Place | undefined, b: Place | undefined): Place | undefined {
  return a && b && { x: (a.x + b.x) / 2, y: (a.y + b.y) / 2 };
}

/** The angle at `vertex` in the plane of the image, 0..π; 0 if one of the two arms has no length. */
export function angleRadians(first: Place, vertex: Place, last: Place): number {
  const [ax, ay] = [first.x - vertex.x, first.y - vertex.y];
  const [bx, by] = [last.x - vertex.x, last.y - vertex.y];
  const lengths = Math.sqrt((ax * ax + ay * ay) * (bx * bx + by * by));
  if (lengths === 0) return 0;
  return Math.acos(clamp((ax * bx + ay * by) / lengths, -1, 1));
}
