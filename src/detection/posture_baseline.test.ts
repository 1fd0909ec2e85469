import { expect, test } from 'vitest';
import type { PoseData, PoseLandmarkType } from '../pose/pose_data';
import { PostureBaseline } from './posture_baseline';

type Point = readonly [x: number, y: number, visibility?: number, z?: number];

/** Pixels of an upright picture, in which the person's left is on the right. */
const pose = (points: Partial<Record<PoseLandmarkType, Point>>): PoseData => ({
  landmarks: Object.entries(points).map(([type, [x, y, visibility = 0.9, z = 0]]) => ({
    type: type as PoseLandmarkType,
    x,
    y,
    z,
    visibility,
  })),
  score: 0.9,
  timestamp: 0,
  imageSize: { width: 480, height: 640 },
  isMirrored: false,
});

const around = (x: number, y: number, length: number, degrees: number): Point => {
  const angle = (degrees * Math.PI) / 180;
  return [x + length * Math.sin(angle), y + length * Math.cos(angle)];
};

const tan = (degrees: number) => Math.tan((degrees * Math.PI) / 180);

/** Shoulders 100 pixels apart, the left one higher by an angle; hips 60 apart. */
const standing = (tilt: number, { hipTilt = 0, turn = 0 } = {}) =>
  pose({
    leftShoulder: [290, 200],
    rightShoulder: [190, 200 + 100 * tan(tilt)],
    leftHip: [270, 350],
    rightHip: [210, 350 + 60 * tan(hipTilt), 0.9, (60 * tan(turn)) / 480],
  });

const seenByLeaningPhone = (seen: PoseData, degrees: number): PoseData => ({
  ...seen,
  landmarks: seen.landmarks.map((landmark) => ({
    ...landmark,
    x: landmark.x - landmark.y * tan(degrees),
    y: landmark.y + landmark.x * tan(degrees),
  })),
});

/** Thighs straight down, ankles 100 pixels apart; a leg that isn't bent has 180 degrees. */
const squatting = (leftKnee: number, rightKnee: number, kneeSpread: number) => {
  const [left, right] = [240 + kneeSpread / 2, 240 - kneeSpread / 2];
  const shin = (x: number, ankle: number, bend: number): Point => [
    ankle,
    450 + Math.abs(ankle - x) / Math.tan(((180 - bend) * Math.PI) / 180),
  ];
  return pose({
    leftHip: [left, 350],
    rightHip: [right, 350],
    leftKnee: [left, 450],
    rightKnee: [right, 450],
    leftAnkle: shin(left, 290, leftKnee),
    rightAnkle: shin(right, 190, rightKnee),
  });
};

const raising = (left: number, right: number) =>
  pose({
    leftShoulder: [280, 200],
    rightShoulder: [200, 200],
    leftHip: [280, 350],
    rightHip: [200, 350],
    leftElbow: around(280, 200, 70, left),
    rightElbow: around(200, 200, 70, -right),
  });

test.each([
  [[4, 4], '未判断'],
  [[5, 2, 4], '左肩较高'],
  [[2.9, 2.9, 40], '双肩基本水平'],
  [[-2, -4, -9, -4], '右肩较高'],
])('shoulders that tilt by %j degrees: %s', (tilts, verdict) => {
  const baseline = new PostureBaseline();
  for (const tilt of tilts) baseline.addStand(standing(tilt));
  expect(baseline.shoulder).toBe(verdict);
});

test.each([
  ['level', standing(0), '双肩基本水平'],
  ['with the left shoulder higher', standing(5), '左肩较高'],
  ['with the right shoulder higher', standing(-5), '右肩较高'],
  ['whose hips alone tilt', standing(0, { hipTilt: 8 }), '双肩基本水平'],
  ['turned a little', standing(5, { turn: 28 }), '左肩较高'],
  ['turned further', standing(0, { turn: 32 }), '未判断'],
])('somebody %s is told the same however the phone leans', (_, seen, verdict) => {
  for (const lean of [-8, -5, 0, 5, 8]) {
    const baseline = new PostureBaseline();
    for (let i = 0; i < 3; i++) baseline.addStand(seenByLeaningPhone(seen, lean));
    expect(baseline.shoulder).toBe(verdict);
  }
});

test.each([
  [[150, 140, 50], '未判断'],
  [[130, 140, 50], '膝内扣倾向'],
  [[130, 140, 75], '正常'],
])('knees bent by %j: %s', ([left, right, spread], verdict) => {
  const baseline = new PostureBaseline();
  for (let i = 0; i < 3; i++) baseline.addSquat(squatting(left!, right!, spread!));
  expect(baseline.knee).toBe(verdict);
});

test.each([
  [[0, 0], null],
  [[59, 60], null],
  [[83, 77], 80],
  [[120, 85], 0],
])('arms raised to %j: %s', ([left, right], symmetry) => {
  const baseline = new PostureBaseline();
  for (const part of [0.5, 1, 0.2]) baseline.addArm(raising(left! * part, right! * part));
  expect(baseline.symmetry).toBe(symmetry);
});

test('an arm that reaches out of the picture is no weak one', () => {
  const baseline = new PostureBaseline();
  const { landmarks, ...picture } = raising(110, 20);
  baseline.addArm({ ...picture, landmarks: landmarks.map((landmark) => ({ ...landmark, x: landmark.x + 150 })) });
  expect(baseline.symmetry).toBeNull();
});

test('reports what was seen, and nothing else', () => {
  const baseline = new PostureBaseline();
  for (let i = 0; i < 3; i++) baseline.addStand(pose({ leftShoulder: [290, 200, 0.49], rightShoulder: [190, 200] }));
  expect(baseline.measured).toBe(false);
  expect(baseline.rxReport()).toEqual({
    axes: [],
    posture: { shoulder: '未判断', knee: '未判断', pelvis: '未检测', symmetry: null },
    courseCode: 'posture-baseline',
  });

  baseline.addStand(standing(0));
  baseline.addArm(raising(90, 90));
  expect(baseline.measured).toBe(true);
  expect(baseline.rxReport()).toMatchObject({
    axes: [{ key: 'symmetry', label: '对称性', score: 100 }],
    posture: { symmetry: 100 },
    standFrame: { a: 0.75, p: { leftShoulder: [0.604, 0.313] } },
  });
});
