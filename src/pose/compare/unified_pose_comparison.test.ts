import { describe, expect, test } from 'vitest';
import { LocalCoachingCopy } from '../coach/local_coaching_copy';
import { PoseActionBundle } from '../course/pose_action_bundle';
import type { PoseData, PoseLandmarkType } from '../pose_data';
import { UnifiedPoseComparison } from './unified_pose_comparison';

/** x, y, z in pixels and the visibility. */
type Point = [number, number, number, number];
type Body = Partial<Record<PoseLandmarkType, Point>>;

const standing: Body = {
  leftShoulder: [340, 160, -10, 0.99],
  rightShoulder: [260, 162, -12, 0.98],
  leftElbow: [360, 230, 0, 0.95],
  rightElbow: [240, 232, 5, 0.96],
  leftWrist: [370, 300, -20, 0.9],
  rightWrist: [228, 298, -25, 0.92],
  leftHip: [325, 320, 1, 0.99],
  rightHip: [275, 321, -1, 0.97],
  leftKnee: [328, 430, 10, 0.94],
  rightKnee: [272, 432, 12, 0.96],
  leftAnkle: [330, 540, 40, 0.9],
  rightAnkle: [270, 541, 42, 0.91],
};
const armOut: Body = { ...standing, leftElbow: [405, 180, 0, 0.95], leftWrist: [470, 190, -20, 0.9] };
const rightArmUp: Body = { ...standing, rightElbow: [235, 95, 5, 0.96], rightWrist: [228, 30, -25, 0.92] };
/** The wrist is 0.13 body units above the shoulder: too little to ask for, enough to miss. */
const rightArmLevel: Body = { ...standing, rightElbow: [200, 150, 5, 0.96], rightWrist: [228, 141, -25, 0.92] };
const leftArmUp: Body = { ...standing, leftElbow: [366, 94, 0, 0.95], leftWrist: [373, 31, -20, 0.9] };
const squat: Body = {
  ...standing,
  leftShoulder: [340, 245, -10, 0.99],
  rightShoulder: [260, 247, -12, 0.98],
  leftHip: [325, 400, 60, 0.99],
  rightHip: [275, 401, 58, 0.97],
  leftKnee: [392, 440, -80, 0.94],
  rightKnee: [208, 442, -78, 0.96],
};
/** One wrist is out of the picture, the other hardly seen. */
const halfSquat: Body = {
  ...standing,
  leftShoulder: [340, 205, -10, 0.99],
  rightShoulder: [260, 207, -12, 0.98],
  leftWrist: [370, 300, -20, 0.55],
  rightWrist: undefined,
  leftHip: [325, 360, 30, 0.99],
  rightHip: [275, 361, 28, 0.97],
  leftKnee: [360, 440, -40, 0.94],
  rightKnee: [240, 442, -38, 0.96],
};
const fold: Body = {
  ...standing,
  leftShoulder: [430, 250, -10, 0.99],
  rightShoulder: [400, 255, -12, 0.98],
  leftElbow: [440, 330, 0, 0.95],
  rightElbow: [410, 335, 5, 0.96],
  leftWrist: [445, 400, -20, 0.9],
  rightWrist: [415, 405, -25, 0.92],
};

function pose(body: Body): PoseData {
  const landmarks = Object.entries(body).flatMap(([type, point]) => {
    if (!point) return [];
    const [x, y, z, visibility] = point;
    return { type: type as PoseLandmarkType, x, y, z, visibility };
  });
  return { landmarks, score: 1, timestamp: 0, imageSize: { width: 600, height: 600 }, isMirrored: false };
}

const comparison = new UnifiedPoseComparison(new LocalCoachingCopy(() => 0.5));

const near = (value: number) => expect.closeTo(value, 6);

describe('one pose with one pose', () => {
  // Worked out by a second program, written from the rules alone.
  test.each([
    ['the same pose', standing, standing, [], 0.967322549, 1, 0.947294434, { leftElbow: 0 }],
    ['one arm out', standing, armOut, [], 0.900986326, 0.91918545, 0.889832024, { leftShoulder: 56.951875 }],
    ['as in a mirror', rightArmUp, leftArmUp, [], 0.94983108, 0.99954637, 0.919360418, { leftShoulder: -1.07265 }],
    ['arm left down', rightArmUp, standing, [], 0.307079755, 0.313558665, 0.797654765, { leftShoulder: -143.625819 }],
    [
      'arm not held level',
      rightArmLevel,
      standing,
      [],
      0.295198755,
      0.33701374,
      0.709395307,
      { rightShoulder: -85.364537 },
    ],
    ['wrists out of sight', squat, halfSquat, [], 0.667404567, 0.908236231, 0.519798064, { leftKnee: 50.632459 }],
    ['a fold not made', fold, standing, [], 0.673155629, 0.596573642, 0.720092976, { torso: -59.403991 }],
    ['legs matter most', squat, standing, ['squat'], 0.446265307, 0.813943088, 0.22091441, { leftKnee: 90.072634 }],
  ])('%s', (_, reference, user, groups, score, positional, angular, differences) => {
    const result = comparison.compareSingleFrame(pose(reference), pose(user), PoseActionBundle.fromIds(groups));
    expect(result).toMatchObject({
      similarityScore: near(score),
      bestFrameSimilarity: near(score),
      positionalSimilarity: near(positional),
      angularSimilarity: near(angular),
      jointAnglesDifference: Object.fromEntries(Object.entries(differences).map(([key, value]) => [key, near(value)])),
    });
  });

  test('names the arm that the person should raise, on the side that they see in the video', () => {
    const { isMirrored, suggestions } = comparison.compareSingleFrame(pose(rightArmUp), pose(standing));
    expect(isMirrored).toBe(true);
    expect(suggestions[0]).toBe('把左手臂举起来，跟着视频做完整动作');
    const { suggestions: others } = comparison.compareSingleFrame(pose(rightArmLevel), pose(standing));
    expect(others.join()).not.toContain('举起来');
  });

  test('whoever looks the same in a mirror counts as mirrored', () => {
    const halves = Object.entries(standing).filter(([type]) => type.startsWith('left'));
    const symmetrical = halves.flatMap(([type, [x, ...rest]]) => [
      [type, [x, ...rest]],
      [type.replace('left', 'right'), [600 - x, ...rest]],
    ]);
    const body = pose(Object.fromEntries(symmetrical));
    expect(comparison.compareSingleFrame(body, body).isMirrored).toBe(true);
  });

  const badlySeen: [string, Body][] = [
    ['nobody', {}],
    ['only the mouth', { mouthLeft: [300, 90, 0, 1], mouthRight: [290, 90, 0, 1] }],
    ['five clear points', Object.fromEntries(Object.entries(standing).slice(0, 5))],
    [
      'a face and shoulders',
      {
        nose: [300, 90, 0, 1],
        leftEye: [305, 80, 0, 1],
        rightEye: [295, 80, 0, 1],
        leftEar: [315, 85, 0, 1],
        rightEar: [285, 85, 0, 1],
        leftShoulder: standing.leftShoulder,
        rightShoulder: standing.rightShoulder,
      },
    ],
  ];
  test.each(badlySeen)('does not praise %s', (_, user) => {
    const { angularSimilarity, suggestions } = comparison.compareSingleFrame(pose(standing), pose(user));
    expect(angularSimilarity).toBe(0);
    expect(suggestions).toEqual([expect.stringMatching(/关节点不够完整|未检测到完整姿态/)]);
  });

  test.each(badlySeen)('asks nobody to step into view because the video shows %s', (_, reference) => {
    expect(comparison.compareSingleFrame(pose(reference), pose(standing)).suggestions).toEqual([]);
  });
});

describe('movement with movement', () => {
  const between = (from: Body, to: Body, count: number) =>
    Array.from({ length: count }, (_, index) => {
      const share = index / (count - 1);
      const points = Object.entries(from).map(([type, [x, y, z, visibility]]) => {
        const [toX, toY, toZ] = to[type as PoseLandmarkType]!;
        return [type, [x + (toX - x) * share, y + (toY - y) * share, z + (toZ - z) * share, visibility]];
      });
      return pose(Object.fromEntries(points));
    });
  const base = { ...comparison.compareSingleFrame(pose(standing), pose(standing)), bestFrameSimilarity: 0.5 };

  test.each([
    ['the same', squat, squat, 0.84121412, 0.745674166, false],
    ['as in a mirror', rightArmUp, leftArmUp, 0.795722189, 0.712919976, true],
    ['none', rightArmUp, standing, 0.258381066, 0.326034368, false],
  ])('%s', (_, reference, user, rhythmSimilarity, similarityScore, isMirrored) => {
    const result = comparison.compareMotionWindow(between(standing, reference, 8), between(standing, user, 12), base);
    expect(result).toMatchObject({
      rhythmSimilarity: near(rhythmSimilarity),
      similarityScore: near(similarityScore),
      usesRhythmSimilarity: true,
      isMirrored,
    });
  });

  test('five poses are no movement', () => {
    const poses = between(standing, squat, 8);
    expect(comparison.compareMotionWindow(poses, poses.slice(3), base)).toBe(base);
  });
});
