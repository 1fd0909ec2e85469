import { beforeEach, describe, expect, test } from 'vitest';
import { zhCN } from '../../l10n/zh_cn';
import { LocalCoachingCopy } from '../coach/local_coaching_copy';
import type { PoseData } from '../pose_data';
import { nothingCompared, type PoseComparisonResult } from '../pose_types';
import { RealtimeMotionComparator } from './realtime_motion_comparator';

const poseAt = (timeMs: number): PoseData => ({
  landmarks: [],
  score: 1,
  timestamp: timeMs,
  imageSize: { width: 1, height: 1 },
  isMirrored: false,
  videoTimeMs: timeMs,
});
const posesUpTo = (lastMs: number, count: number, gapMs = 500) =>
  Array.from({ length: count }, (_, index) => poseAt(lastMs - (count - 1 - index) * gapMs));

const resultOf = (similarityScore: number): PoseComparisonResult => {
  return { ...nothingCompared, similarityScore, bestFrameSimilarity: similarityScore };
};

const joints = { leftKnee: 20 };

const poorMovement = zhCN.coachingRealtimeTrajectoryPoor;

/** How well the person's pose fits the reference of a moment, and their movement that of the last seconds. */
let similarityAt: (videoTimeMs: number) => number;
let movement: number | undefined;
let compared: number[];
let movementsCompared: number;
let comparator: RealtimeMotionComparator;

beforeEach(() => {
  similarityAt = () => 0.8;
  movement = 0.5;
  compared = [];
  movementsCompared = 0;
  const comparison = {
    compareSingleFrame(target: PoseData) {
      compared.push(target.videoTimeMs!);
      return { ...resultOf(similarityAt(target.videoTimeMs!)), jointAnglesDifference: joints };
    },
    compareMotionWindow(_references: readonly PoseData[], _users: readonly PoseData[], base: PoseComparisonResult) {
      movementsCompared++;
      return movement === undefined ? base : { ...base, rhythmSimilarity: movement, usesRhythmSimilarity: true };
    },
  };
  comparator = new RealtimeMotionComparator(comparison, new LocalCoachingCopy(() => 0.5));
});

function compare(videoTimeMs: number, referencePoses = posesUpTo(videoTimeMs, 9), now = videoTimeMs) {
  const userWindow = posesUpTo(videoTimeMs, 10, 300);
  const userPose = userWindow.at(-1)!;
  return comparator.compare({ videoTimeMs, base: resultOf(0.3), now, referencePoses, userPose, userWindow });
}

describe('score', () => {
  // Window 0.92 × 0.8 + 0.08 = 0.816; raw 0.68 × 0.8 + 0.24 × 0.816 + 0.08 = 0.81984.
  test.each([
    ['movement that fits less changes nothing', 0.5, 0.86984],
    ['movement that fits better lifts it', 0.9, 0.8746496],
  ])('%s', (_, motion, expected) => {
    movement = motion;
    expect(compare(10_000).similarityScore).toBeCloseTo(expected, 6);
  });

  test('before the person can have answered the video, the latest pose counts', () => {
    expect(compare(700, [poseAt(0)]).bestFrameSimilarity).toBe(0.3);
  });
});

describe('search for the matching pose', () => {
  const best = () => compare(10_000, posesUpTo(10_000, 21, 200)).bestFrameSimilarity;

  test('stays with the last match until another is clearly better', () => {
    similarityAt = (ms) => (ms === 9200 ? 0.8 : 0.6);
    expect(best()).toBe(0.8);
    similarityAt = (ms) => ({ 9200: 0.7, 9600: 0.84 })[ms] ?? 0.6;
    expect(best()).toBe(0.7);
    similarityAt = (ms) => ({ 9200: 0.7, 9600: 0.76 })[ms] ?? 0.6;
    expect(best()).toBe(0.76);
  });

  test('looks within half a second, after two misses within two', () => {
    similarityAt = () => 0.2;
    const range = () => {
      compared = [];
      compare(10_000, posesUpTo(10_000, 5, 1000));
      return compared.slice(0, -1); // The last one is the pose expected now.
    };
    expect([range(), range(), range()]).toEqual([[9000], [9000], [8000, 9000, 10_000]]);
  });

  test('never compares more than nine poses', () => {
    compare(10_000, posesUpTo(10_000, 160, 50));
    expect(compared).toHaveLength(9);
  });
});

test('joints are compared only with a pose of the moment that the person copies', () => {
  const referencePoses = posesUpTo(9000, 3, 2000);
  const differences = [9700, 9980, 9981].map((ms) => compare(ms, referencePoses).jointAnglesDifference);
  expect(differences).toEqual([joints, joints, {}]);
});

describe('movement', () => {
  test('is compared every 1.2 s and holds for 6 s', () => {
    movement = 0.9;
    const scores = [0, 1100, 1200].map((now) => compare(10_000, undefined, now).similarityScore);
    expect(movementsCompared).toBe(2);
    expect(scores).toEqual([scores[0], scores[0], scores[0]]);

    const tooFew = posesUpTo(10_000, 5);
    expect(compare(10_000, tooFew, 7200).similarityScore).toBeCloseTo(0.8746496, 6);
    expect(compare(10_000, tooFew, 7201).similarityScore).toBeCloseTo(0.86984, 6);
  });

  test('that could not be seen is not called poor', () => {
    movement = 0.2;
    expect(compare(10_000).suggestions).toContain(poorMovement);

    movement = undefined;
    expect(compare(12_000).suggestions).not.toContain(poorMovement);
  });

  test('is ready once both sides have six poses, until a reset', () => {
    compare(10_000, posesUpTo(10_000, 5));
    expect(comparator.motionReady).toBe(false);
    compare(10_000, posesUpTo(10_000, 6));
    expect(comparator.motionReady).toBe(true);
    comparator.reset();
    expect(comparator.motionReady).toBe(false);
  });
});
