import { expect, test } from 'vitest';
import { shownWeight, weightKG } from './weight_kg';

test.each([
  [0, 1, '625', 62.5],
  [1, 1, '1250', 62.5],
  [4, 1, '1378', 62.506],
  [6, 0, '100', 45.36],
  [5, -1, '60', 60],
  [0, 1, '', 0],
  [0, 1, 'Err', 0],
])('unit %i, %i decimals, "%s"', (weightUnit, weightDecimal, weight, expected) => {
  expect(weightKG({ weightUnit, weightDecimal, weight })).toBeCloseTo(expected, 3);
});

test('a weight is as exact as the scale tells it', () => {
  expect(weightKG({ weightUnit: 0, weightDecimal: 1, weight: '404' })).toBe(40.4);
});

test.each([
  [1, '685', '68.5'],
  [2, '6850', '68.50'],
  [0, '68', '68'],
  [1, 'Err', 'Err'],
])('with %i decimals, "%s" stands on the scale as %s', (weightDecimal, weight, expected) => {
  expect(shownWeight({ weightDecimal, weight })).toBe(expected);
});
