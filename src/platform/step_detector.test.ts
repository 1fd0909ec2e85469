import { expect, test } from 'vitest';
import { StepDetector } from './step_detector';

const readingsPerSecond = 60;

/** Feeds what a phone would measure, second by second, and counts. */
function countSteps(seconds: number, pullAt: (second: number) => number) {
  const detector = new StepDetector();
  let steps = 0;
  for (let index = 0; index < seconds * readingsPerSecond; index++) {
    const second = index / readingsPerSecond;
    // Hands tremble. Sines that fit nowhere together make the same noise in each run.
    const noise = 0.25 * Math.sin(second * 61.7) + 0.2 * Math.sin(second * 97.3);
    steps += detector.add(9.81 + pullAt(second) + noise, second * 1000);
  }
  return steps;
}

/** Each step has a push, and a knock when the heel comes down. */
const walk = (perSecond: number, strength: number, knock: number) => (second: number) => {
  const phase = second * perSecond * 2 * Math.PI;
  return strength * (Math.sin(phase) + knock * Math.sin(2 * phase + 0.8));
};

test.each([
  ['an easy walk', 1.8, 2.5, 0.35],
  ['a stroll on soft ground', 1.5, 1.3, 0.35],
  ['a run', 2.9, 9, 0.35],
  ['a walk with the phone in a pocket', 1.8, 2.5, 1.3],
])('%s', (_, perSecond, strength, knock) => {
  const expected = 60 * perSecond;
  const steps = countSteps(60, walk(perSecond, strength, knock));
  expect(Math.abs(steps - expected)).toBeLessThanOrEqual(2);
});

test.each([
  ['lying on a table', () => 0],
  ['picked up and put down now and then', (second: number) => (second % 6 < 0.4 ? 4 * Math.sin(second * 16) : 0)],
  ['carried by a car over bumps', (second: number) => (second % 1.9 < 0.2 ? 3 : 0)],
])('no steps: %s', (_, pullAt) => {
  expect(countSteps(60, pullAt)).toBe(0);
});
