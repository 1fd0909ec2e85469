import { describe, expect, test } from 'vitest';
import type { PoseData } from '../pose_data';
import { PoseAssigner } from './pose_assigner';

const frame = { width: 640, height: 480 };

/** A person whose hips are around x. */
function person(x: number, visibility = 1): PoseData {
  const hip = { y: 240, z: 0, visibility };
  const landmarks = [
    { ...hip, type: 'leftHip' as const, x: x + 10 },
    { ...hip, type: 'rightHip' as const, x: x - 10 },
  ];
  return { landmarks, score: 1, timestamp: 0, imageSize: frame, isMirrored: false };
}

/** The slots of one frame after the other, each as the place of its person in the list of people seen. */
function assign(slots: number, frames: PoseData[][], mirrored = false) {
  const assigner = new PoseAssigner((landmarks) => landmarks.every((landmark) => landmark.visibility > 0.5));
  if (slots > 0) assigner.configureSlots(slots);
  return frames.map((poses) => assigner.assign(poses, frame, mirrored).map(({ pose }) => poses.indexOf(pose!)));
}

describe('two players', () => {
  test.each([
    ['nobody', [], false, [-1, -1]],
    ['one person, on the right', [500], false, [0, -1]],
    ['the one further left on the screen is the first', [500, 100], false, [1, 0]],
    ['a front camera shows them the other way round', [500, 100], true, [0, 1]],
    ['somebody between them', [300, 500, 100], false, [2, 1]],
  ])('%s', (_, places, mirrored, slots) => {
    expect(assign(2, [places.map((x) => person(x))], mirrored)).toEqual([slots]);
  });
});

describe('any other number', () => {
  test('keeps everybody in place while they move, whatever the order', () => {
    const frames = [
      [person(500), person(100), person(300)],
      [person(180), person(400), person(560)],
    ];
    expect(assign(3, frames)).toEqual([
      [1, 2, 0],
      [0, 1, 2],
    ]);
  });

  test('follows one person among others, not a jump further than a quarter of the frame', () => {
    const frames = [[person(100), person(400)], [person(400), person(250)], [person(450)]];
    expect(assign(1, frames)).toEqual([[0], [1], [-1]]);
  });

  test('gives a place away after nine frames without its person', () => {
    const gone = Array.from({ length: 9 }, () => [person(600)]);
    expect(assign(1, [[person(100)], ...gone.slice(1), [person(100)]]).at(-1)).toEqual([0]);
    expect(assign(1, [[person(100)], ...gone, [person(600)]]).slice(-2)).toEqual([[-1], [0]]);
  });

  test('takes nobody who is hardly seen, and nobody before it knows how many play', () => {
    expect(assign(1, [[person(100, 0.3), person(300)]])).toEqual([[1]]);
    expect(assign(0, [[person(100)]])).toEqual([[]]);
  });
});

test('the same number of players keeps everybody in place, a reset does not', () => {
  const assigner = new PoseAssigner(() => true);
  assigner.configureSlots(0); // At least one plays.
  assigner.assign([person(100)], undefined, false);
  assigner.configureSlots(1);
  expect(assigner.assign([person(600)], undefined, false)[0]!.pose).toBeUndefined();
  assigner.reset();
  expect(assigner.lastSnapshots).toEqual([{ pose: undefined }]);
  expect(assigner.assign([person(600)], undefined, false)[0]!.pose).toBeDefined();
});
