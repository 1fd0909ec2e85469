import { findLandmark, handsAndFeet, type PoseData, type PoseLandmarkData, type PoseLandmarkType } from '../pose_data';
import { bodyLandmarks, middle, torsoLandmarks } from '../pose_types';

type Landmarks = readonly PoseLandmarkData[];

const upperBody = bodyLandmarks.slice(0, 6); // From the shoulders to the wrists.
const lowerBody = bodyLandmarks.slice(6);
/** The seventeen that tell whether a whole person is in the picture. */
export const keyLandmarks: readonly PoseLandmarkType[] = [
  'nose',
  'leftEye',
  'rightEye',
  'leftEar',
  'rightEar',
  ...bodyLandmarks,
];

/** Whether the detector is sure enough of a landmark to draw it. */
export const isDrawable = ({ type, visibility }: PoseLandmarkData) =>
  visibility >= (handsAndFeet.has(type) ? 0.53 : 0.45);

export const filterLandmarksForDraw = (landmarks: Landmarks) => landmarks.filter(isDrawable);

/** How many of the seventeen are seen. */
export const countKeyLandmarks = (landmarks: Landmarks) =>
  filterLandmarksForDraw(landmarks).filter(({ type }) => keyLandmarks.includes(type)).length;

const seesAll = (landmarks: Landmarks, types: readonly PoseLandmarkType[], minVisibility: number) =>
  types.every((type) => (findLandmark(landmarks, type)?.visibility ?? -1) >= minVisibility);

export const hasDrawableTorso = (landmarks: Landmarks) => seesAll(landmarks, torsoLandmarks, 0.55);

/** Enough to tell players apart. */
export const hasAssignableTorso = (landmarks: Landmarks) => seesAll(landmarks, torsoLandmarks, 0.4);

/** The middle between the shoulders and that between the hips. */
export function trunkOf(landmarks: Landmarks) {
  const [leftShoulder, rightShoulder, leftHip, rightHip] = torsoLandmarks.map((type) => findLandmark(landmarks, type));
  return { shoulders: middle(leftShoulder, rightShoulder), hips: middle(leftHip, rightHip) };
}

/** On which side of the picture the head of a person is who lies there, or the picture does. */
export function lyingSide(landmarks: Landmarks): 'left' | 'right' | undefined {
  const { shoulders, hips } = trunkOf(landmarks);
  if (!shoulders || !hips || Math.abs(shoulders.x - hips.x) <= Math.abs(shoulders.y - hips.y)) return undefined;
  return shoulders.x < hips.x ? 'left' : 'right';
}

/**
 * Whether someone stands there to train, as far as their trunk tells: between one and some three and a half metres away.
 * Nearer, they still have to do with the phone; what seems further away may be a poster. With the knees not far below the
 * hips they sit. Hidden knees say nothing, for the detector only guesses them.
 */
export function standsReady({ landmarks, imageSize: { width, height } }: PoseData): boolean {
  const { shoulders, hips } = trunkOf(landmarks);
  if (!shoulders || !hips) return false;
  const trunk = hips.y - shoulders.y;
  const share = trunk / Math.max(width, height);
  const seen = filterLandmarksForDraw(landmarks);
  const knees = middle(findLandmark(seen, 'leftKnee'), findLandmark(seen, 'rightKnee'));
  return share > 0.1 && share < 0.37 && !(knees && knees.y - hips.y < 0.6 * trunk);
}

/** The first of equals. */
export function selectBestPose(poses: readonly PoseData[]): PoseData | undefined {
  return poses.reduce<PoseData | undefined>(
    (best, pose) => (best && best.score >= pose.score ? best : pose),
    undefined,
  );
}

/** The part of the picture that the visible landmarks span, from 0 to 1. */
function normalizedBBoxArea({ landmarks, imageSize }: PoseData, minVisibility: number): number {
  const seen = landmarks.filter(({ visibility }) => visibility >= minVisibility);
  if (!seen.length || imageSize.width <= 0 || imageSize.height <= 0) return 0;
  const span = (values: number[]) => Math.max(...values) - Math.min(...values);
  return (span(seen.map(({ x }) => x)) / imageSize.width) * (span(seen.map(({ y }) => y)) / imageSize.height);
}

/** Whether a pose shows enough of a person, near enough and in believable proportions, to be compared. */
export function hasEnoughBodyLandmarks(pose: PoseData, { multiPlayer = false } = {}): boolean {
  const { landmarks, imageSize } = pose;
  const minVisibility = multiPlayer ? 0.45 : 0.42;
  const margin = multiPlayer ? 0.06 : 0.04;

  const corners = torsoLandmarks.map((type) => findLandmark(landmarks, type));
  const [leftShoulder, rightShoulder, leftHip, rightHip] = corners;
  if (!leftShoulder || !rightShoulder || !leftHip || !rightHip) return false;
  if (!seesAll(landmarks, torsoLandmarks, minVisibility)) return false;
  if (!corners.every((corner) => isWithin(corner!, imageSize, margin))) return false;

  const seenOf = (types: readonly PoseLandmarkType[]) =>
    types.filter((type) => seesAll(landmarks, [type], minVisibility)).length;
  if (seenOf(upperBody) < 3 || seenOf(lowerBody) < 1 || seenOf(keyLandmarks) < 8) return false;
  // Whoever squats four metres away fills no more.
  if (normalizedBBoxArea(pose, minVisibility) < (multiPlayer ? 0.01 : 0.015)) return false;

  const shoulderWidth = Math.abs(leftShoulder.x - rightShoulder.x);
  const hipWidth = Math.abs(leftHip.x - rightHip.x);
  const torsoHeight = Math.abs(leftShoulder.y + rightShoulder.y - leftHip.y - rightHip.y) / 2;
  if (shoulderWidth < 1 || hipWidth < 1 || torsoHeight < 1) return false;
  const proportion = shoulderWidth / torsoHeight;
  return proportion >= 0.25 && proportion <= 3.5;
}

/** Inside the picture, or beyond its edge by no more than a part of its size. */
export const isWithin = ({ x, y }: PoseLandmarkData, { width, height }: PoseData['imageSize'], margin: number) =>
  width > 0 &&
  height > 0 &&
  x >= -width * margin &&
  x <= width * (1 + margin) &&
  y >= -height * margin &&
  y <= height * (1 + margin);
