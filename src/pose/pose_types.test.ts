import { expect, test } from 'vitest';
import type { PoseLandmarkType } from './pose_data';
import { angleRadians, computeVisibleParts } from './pose_types';

test.each<[string, PoseLandmarkType[], string[]]>([
  ['two of the upper body, which is one arm', ['leftShoulder', 'leftElbow'], ['leftArm']],
  ['three of the upper body', ['leftShoulder', 'rightShoulder', 'rightElbow'], ['upperBody', 'rightArm']],
  ['legs', ['leftHip', 'leftKnee', 'leftAnkle'], ['lowerBody']],
])('%s', (_, seen, parts) => {
  const points = new Map(seen.map((type) => [type, { type, x: 0, y: 0, z: 0, visibility: 0.5 }]));
  points.set('rightWrist', { type: 'rightWrist', x: 0, y: 0, z: 0, visibility: 0.49 });
  expect([...computeVisibleParts(points)]).toEqual(parts);
});

test.each([
  ['a right angle', [0, 0], Math.PI / 2],
  ['a straight arm', [0.5, 0.5], Math.PI],
  ['an arm without length', [1, 0], 0],
])('%s', (_, [x, y], angle) => {
  expect(angleRadians({ x: 1, y: 0 }, { x: x!, y: y! }, { x: 0, y: 1 })).toBeCloseTo(angle, 9);
});
