import { describe, expect, test } from 'vitest';
import { FollowAlongScore } from './follow_along_score';
import { RollingScoreTracker } from './rolling_score_tracker';
import { SelfAmplitudeTracker } from './self_amplitude_tracker';

const { calibrateDisplayScore, aggregateSegment, timingFromOffset, timingConfidence, readinessFrom } = FollowAlongScore;

test.each([
  ['shown: below the scale', calibrateDisplayScore(-1), 0],
  ['shown: on a bend', calibrateDisplayScore(0.5), 0.45],
  ['shown: between bends', calibrateDisplayScore(0.524), 0.4836],
  ['shown: the best', calibrateDisplayScore(1), 0.995],
  ['segment: none', aggregateSegment([]), 0],
  ['segment: even count', aggregateSegment([0.9, 0.2]), 0.55],
  ['segment: odd count', aggregateSegment([0.9, 0.2, 0.8]), 0.75],
  ['segment: out of range', aggregateSegment([3, 1]), 0.995],
  ['timing: two seconds early', timingFromOffset(-2000), 1],
  ['timing: late', timingFromOffset(3200), Math.exp(-0.5)],
  ['timing: hopeless', timingFromOffset(10_000), 0.52],
  ['trust in timing: poor pose', timingConfidence(0.35), 0],
  ['trust in timing: half', timingConfidence(0.465), 0.5],
  ['trust in timing: good pose', timingConfidence(0.58), 1],
  ['readiness: half way', readinessFrom(2000, false), 0.875],
  ['readiness: at once', readinessFrom(0, true), 1],
])('%s', (_, score, expected) => {
  expect(score).toBeCloseTo(expected, 9);
});

test('the rolling score forgets after three seconds', () => {
  const rolling = new RollingScoreTracker();
  rolling.add(0, 1);
  expect(rolling.add(3000, 0.5)).toBeCloseTo(0.58 * 0.75 + 0.42, 9);
  expect(rolling.add(3001, 0.5)).toBeCloseTo(0.5, 9);
});

describe('own amplitude', () => {
  test('drops after ten weak moments in a row, which leave the baseline alone', () => {
    const amplitude = new SelfAmplitudeTracker();
    [0.9, 1, 0.1].forEach((ratio, second) => amplitude.add(second * 1000, ratio));
    amplitude.add(2500, 5); // Less than a second later: not remembered.
    expect(amplitude.baseline).toBe(0.9);

    for (let second = 3; second < 12; second++) amplitude.add(second * 1000, 0.35);
    expect(amplitude.selfDrop).toBe(false);
    amplitude.add(12_000, 0.35);
    expect(amplitude).toMatchObject({ selfDrop: true, baseline: 0.9 });
    amplitude.hold();
    expect(amplitude.selfDrop).toBe(false);
  });

  test('follows the last twenty seconds', () => {
    const amplitude = new SelfAmplitudeTracker();
    for (let second = 0; second < 40; second++) amplitude.add(second * 1000, second < 20 ? 1 : 2);
    expect(amplitude.baseline).toBe(2);
  });
});
