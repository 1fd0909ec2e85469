import { expect, test } from 'vitest';
import { canUpgrade } from './can_upgrade';

test.each([
  ['3.0', '3.2', true],
  ['3.2', '3.2', false],
  ['1.9', '1.10', false], // A decimal number
  ['1.0.1', '2.0', false],
  ['', '2.0', false],
  [null, '2.0', false],
  ['1.0', '', false],
])('from %s to %s: %s', (current, versionCode, expected) => {
  expect(canUpgrade(current, { versionCode })).toBe(expected);
});
