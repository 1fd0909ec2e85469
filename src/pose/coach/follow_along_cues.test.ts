import { expect, test } from 'vitest';
import { CorrectionSwapCue, FollowAlongComboCue, TrainingDotCue } from './follow_along_cues';

/** What was seen, with the times at which it changed. */
function changes<Seen>(ticks: number[], see: (now: number) => Seen) {
  const seen = ticks.map((now) => [now, see(now)] as const);
  return seen.filter(([, value], index) => value !== seen[index - 1]?.[1]);
}

const every = (step: number, until: number) => Array.from({ length: until / step + 1 }, (_, index) => index * step);

test('dots pulse for 400 ms and rest for 1200, however late the ticks come', () => {
  const pulse = (ticks: number[]) => {
    const cue = new TrainingDotCue();
    return changes(ticks, (now) => {
      cue.tick(now, true);
      return cue.visible;
    });
  };
  expect(pulse(every(100, 2000))).toEqual([
    [0, true],
    [400, false],
    [1600, true],
    [2000, false],
  ]);
  expect(pulse([0, 900, 1500, 1600])).toEqual([
    [0, true],
    [900, false],
    [1600, true],
  ]);
});

test('dots need four of the joints that are tracked', () => {
  const differences = { leftElbow: 0, rightElbow: 0, leftKnee: 0, torso: 0 };
  expect(TrainingDotCue.hasEnoughJoints(differences)).toBe(false);
  expect(TrainingDotCue.hasEnoughJoints({ ...differences, rightKnee: 0 })).toBe(true);
});

test('a combo grows while the score stays good and breaks at once', () => {
  const cue = new FollowAlongComboCue();
  const seen = changes(every(500, 9000), (now) => {
    cue.tick(now, now === 8500 ? 0.79 : 0.8);
    return [cue.streak, cue.flashLabel ?? '-', cue.milestone ? 'milestone' : ''].join(' ').trim();
  });
  expect(seen).toEqual([
    [0, '1 -'],
    [1500, '2 ×2'],
    [2500, '2 -'],
    [3000, '3 ×3 milestone'],
    [4000, '3 - milestone'],
    [4500, '4 ×4'],
    [5500, '4 -'],
    [6000, '5 ×5 milestone'],
    [7000, '5 - milestone'],
    [7500, '6 ×6'],
    [8500, '0 -'],
    [9000, '1 -'],
  ]);
});

test('a correction shows after a second, for five at most, and not again for ten', () => {
  const cue = new CorrectionSwapCue();
  const isOff = (now: number) => now <= 17_500;
  const seen = changes(every(250, 30_000), (now) => {
    const before = cue.active;
    expect(cue.tick(isOff(now), now)).toBe(cue.active !== before);
    return cue.active;
  });
  expect(seen).toEqual([
    [0, false],
    [1000, true],
    [6000, false],
    [17_000, true],
    [19_750, false], // Back on track since 17.75 s.
  ]);
});

test.each([
  [
    { torso: 40, leftKnee: -20, rightHip: 18 },
    { joint: 'leftKnee', difference: -20 },
  ],
  [
    { leftHip: 20, rightHip: -20 },
    { joint: 'leftHip', difference: 20 },
  ],
  [{ leftKnee: 14.9 }, undefined],
])('of %o the joint to correct is %o', (differences, expected) => {
  expect(CorrectionSwapCue.worstJoint(differences as unknown as Record<string, number>)).toEqual(expected);
});
