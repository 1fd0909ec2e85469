import { expect, test } from 'vitest';
import { getSelectIndex, getYListData } from './bar_chart_scale';

test.each([
  [3, 1],
  [7, 2],
  [50, 10],
  [51, 15],
  [255, 55],
  [1234, 250],
  [1275, 300],
  [1290, 300],
  [5000, 1000],
])('with a largest value of %i the axis goes up by %i', (max, step) => {
  expect(getYListData(max)).toEqual([0, 1, 2, 3, 4, 5].map((mark) => mark * step));
});

test.each([
  [-0.01, -1],
  [0, 0],
  [0.25, 0],
  [0.26, 1],
  [1, 3],
  [1.01, -1],
  [NaN, -1], // No room yet.
])('of four slots the one at %f is %i', (place, index) => {
  expect(getSelectIndex(place, 4)).toBe(index);
});
