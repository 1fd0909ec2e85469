import type { PoseLandmarkType } from '../pose_data';
import { angleRadians, bodyLandmarks, limbJoints, type PoseFrame } from '../pose_types';

/** A pose flattened for the comparison of movements. A weight of 0 says that the value was not observed. */
export interface PoseFeatureVector {
  readonly values: readonly number[];
  readonly weights: readonly number[];
}

/**
 * Flattens a pose so that it no longer matters where a person stands and how large they appear: places count from the
 * hips in shoulder widths, angles in half turns. Nothing if too little is in sight.
 */
export function toFeatureVector({ landmarks }: PoseFrame): PoseFeatureVector | undefined {
  const find = (type: PoseLandmarkType) => {
    const point = landmarks.get(type);
    return point && point.visibility >= 0.55 ? point : undefined;
  };
  const leftHip = find('leftHip');
  const rightHip = find('rightHip');
  const leftShoulder = find('leftShoulder');
  const rightShoulder = find('rightShoulder');
  if (!leftHip || !rightHip || !leftShoulder || !rightShoulder) return undefined;

  let seen = 0;
  for (const point of landmarks.values()) if (point.visibility >= 0.55) seen++;
  if (seen < 8) return undefined;

  const centreX = (leftHip.x + rightHip.x) / 2;
  const centreY = (leftHip.y + rightHip.y) / 2;
  const shoulderWidth = Math.hypot(
    leftShoulder.x - rightShoulder.x,
    leftShoulder.y - rightShoulder.y,
    leftShoulder.z - rightShoulder.z,
  );
  const scale = Math.max(shoulderWidth, 0.000001);

  const values: number[] = [];
  const weights: number[] = [];
  for (const type of bodyLandmarks) {
    const point = find(type);
    const weight = point ? point.visibility * 0.7 : 0;
    values.push(point ? (point.x - centreX) / scale : 0, point ? (point.y - centreY) / scale : 0);
    weights.push(weight, weight);
  }
  for (const joint of limbJoints) {
    const first = find(joint.first);
    const vertex = find(joint.vertex);
    const last = find(joint.last);
    const isSeen = first && vertex && last;
    values.push(isSeen ? angleRadians(first, vertex, last) / Math.PI : 0);
    weights.push(isSeen ? Math.min(first.visibility, vertex.visibility, last.visibility) * 1.3 : 0);
  }
  return weights.filter((weight) => weight > 0).length >= 10 ? { values, weights } : undefined;
}

// Left and right alternate in a vector: first places, as x and y of each landmark, then angles.
const placeCount = 2 * bodyLandmarks.length;
const isAcross = (index: number) => index < placeCount && index % 2 === 0;
const mirrorIndices = Array.from({ length: placeCount + limbJoints.length }, (_, index) =>
  index < placeCount ? index ^ 2 : index ^ 1,
);

/** The same pose with left and right exchanged. */
export function mirrorFeatures({ values, weights }: PoseFeatureVector): PoseFeatureVector {
  return {
    values: mirrorIndices.map((from, index) => (isAcross(index) ? -values[from]! : values[from]!)),
    weights: mirrorIndices.map((from) => weights[from]!),
  };
}

/** 0 for the same pose, infinite if the two show too little in common. */
export function weightedFeatureDistance(a: PoseFeatureVector, b: PoseFeatureVector): number {
  let sum = 0;
  let matched = 0;
  let oneSided = 0;
  for (let index = 0; index < a.values.length; index++) {
    const weightA = a.weights[index]!;
    const weightB = b.weights[index]!;
    if (weightA > 0 && weightB > 0) {
      const weight = Math.min(weightA, weightB);
      sum += (a.values[index]! - b.values[index]!) ** 2 * weight;
      matched += weight;
    } else {
      oneSided += weightA + weightB;
    }
  }
  const total = matched + oneSided;
  return total > 0 && matched / total >= 0.35 ? Math.sqrt((sum + oneSided * 0.35) / total) : Infinity;
}
