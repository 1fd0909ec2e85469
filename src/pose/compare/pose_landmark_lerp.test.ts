import { expect, test } from 'vitest';
import type { PoseLandmarkData, PoseLandmarkType } from '../pose_data';
import { lerpPoseLandmarks } from './pose_landmark_lerp';

const at = (type: PoseLandmarkType, place: number, visibility = 1): PoseLandmarkData => ({
  type,
  x: place,
  y: -place,
  z: 2 * place,
  visibility,
});

test('landmarks move from the old detection to the new; those that are new start in their place', () => {
  const from = [at('nose', 0, 0.2), at('leftWrist', 5)];
  const to = [at('rightWrist', 7), at('nose', 8, 0.9)];
  expect(lerpPoseLandmarks(from, to, 0.25)).toEqual([at('rightWrist', 7), at('nose', 2, 0.9)]);
  expect(lerpPoseLandmarks(from, to, 0)).toBe(from);
  expect(lerpPoseLandmarks(from, to, 1)).toBe(to);
  expect(lerpPoseLandmarks([], to, 0.25)).toBe(to);
  expect(lerpPoseLandmarks(from, [], 0.25)).toEqual([]);
});
