import { expect, test } from 'vitest';
import { percent, roundHalfAway } from './rounding';

test.each([
  [2.5, 0, 3],
  [-2.5, 0, -3],
  [-0.4, 0, 0],
  [0.49999999999999994, 0, 0],
  [-12.3455, 3, -12.346],
  [0.75, 1, 0.8],
])('%d to %d decimals is %d', (value, decimals, expected) => {
  expect(roundHalfAway(value, decimals)).toBe(expected);
});

test('a percentage stays between 0 and 100', () => {
  expect([-0.2, 0.004, 0.734, 0.995, 1.4].map(percent)).toEqual([0, 0, 73, 100, 100]);
});
