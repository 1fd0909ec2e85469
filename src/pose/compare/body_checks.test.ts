import { expect, test } from 'vitest';
import { poseLandmarkTypes, type PoseData, type PoseLandmarkData, type PoseLandmarkType } from '../pose_data';
import { filterLandmarksForDraw, hasEnoughBodyLandmarks, selectBestPose } from './body_checks';

const places: Partial<Record<PoseLandmarkType, [x: number, y: number]>> = {
  nose: [200, 100],
  leftEye: [205, 95],
  rightEye: [195, 95],
  leftShoulder: [240, 160],
  rightShoulder: [160, 160],
  leftElbow: [260, 220],
  rightElbow: [140, 220],
  leftHip: [225, 290],
  rightHip: [175, 290],
  leftKnee: [225, 380],
  rightKnee: [175, 380],
};

type Changes = Partial<Record<PoseLandmarkType, Partial<PoseLandmarkData>>>;

function person(changes: Changes = {}, visibility = 0.9): PoseData {
  const landmarks = poseLandmarkTypes
    .filter((type) => places[type])
    .map((type) => ({ type, x: places[type]![0], y: places[type]![1], z: 0, visibility, ...changes[type] }));
  return { landmarks, score: 1, timestamp: 0, imageSize: { width: 400, height: 600 }, isMirrored: false };
}

test.each<[string, PoseData, alone: boolean, amongPlayers: boolean]>([
  ['head to knees', person(), true, true],
  ['faint', person({}, 0.43), true, false],
  ['one hip hidden', person({ leftHip: { visibility: 0.1 } }), false, false],
  ['a shoulder 5 % out of the picture', person({ leftShoulder: { x: 420 } }), false, true],
  [
    'no elbow in view',
    person({ leftElbow: { visibility: 0 }, rightElbow: { visibility: 0 } }),
    false, // Two of the upper body are too few.
    false,
  ],
  ['seen from the side', person({ leftShoulder: { x: 180 }, rightShoulder: { x: 160 } }), false, false],
  ['unknown picture size', { ...person(), imageSize: { width: 0, height: 0 } }, false, false],
])('enough of a body: %s', (_, pose, alone, amongPlayers) => {
  expect([hasEnoughBodyLandmarks(pose), hasEnoughBodyLandmarks(pose, { multiPlayer: true })]).toEqual([
    alone,
    amongPlayers,
  ]);
});

test.each([
  [0.35, true, true],
  [0.3, false, true],
  [0.23, false, false],
])('a body of %d times the size is far away: enough alone %s, among players %s', (size, alone, amongPlayers) => {
  const { landmarks, ...rest } = person();
  const small = { ...rest, landmarks: landmarks.map((one) => ({ ...one, x: one.x * size, y: one.y * size })) };
  expect([hasEnoughBodyLandmarks(small), hasEnoughBodyLandmarks(small, { multiPlayer: true })]).toEqual([
    alone,
    amongPlayers,
  ]);
});

test('hands and feet are drawn only when they are surer than the rest', () => {
  const landmarks = person({ leftElbow: { visibility: 0.44 } }, 0.5).landmarks;
  const wrist = { ...landmarks[0]!, type: 'leftWrist' as const };
  const foot = { ...wrist, type: 'rightFootIndex' as const, visibility: 0.53 };
  const drawn = filterLandmarksForDraw([...landmarks, wrist, foot]);
  expect(drawn).toEqual([...landmarks.filter(({ type }) => type !== 'leftElbow'), foot]);
});

test('the first of equally good poses is the best', () => {
  const poses = [0.4, 0.8, 0.8].map((score) => ({ ...person(), score }));
  expect(selectBestPose(poses)).toBe(poses[1]);
  expect(selectBestPose([])).toBeUndefined();
});
