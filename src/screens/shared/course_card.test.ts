import { expect, test } from 'vitest';
import { contentLines, courseFigures, minutesOf } from './course_card';

test.each([
  ['减脂 · 塑形•力量', ['减脂', '塑形']],
  [' 一条弹力带 ', ['一条弹力带']],
  ['· 减脂 ·', ['· 减脂 ·']],
  ['  ', []],
  [null, []],
])('%j beside a title', (content, lines) => {
  expect(contentLines(content)).toEqual(lines);
});

test('figures that are missing are left out', () => {
  expect(courseFigures(3, 61, 24)).toEqual([
    [3, 'rounds'],
    [2, 'minutes'],
    [24, 'kilocalories'],
  ]);
  expect(courseFigures(null, Number.NaN, 0)).toEqual([[0, 'kilocalories']]);
});

test.each([
  [20_000, 1, 1],
  [45_000, 2, 2],
  [null, 2, undefined],
  [45_000, null, undefined],
])('a move of %s ms played %s times', (lengthInMilliseconds, loopTimes, minutes) => {
  expect(minutesOf({ lengthInMilliseconds, loopTimes })).toBe(minutes);
});
