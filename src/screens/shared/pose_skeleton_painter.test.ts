import { expect, test } from 'vitest';
import { fitPoints } from './pose_skeleton_painter';

const box = { width: 100, height: 300 };

test('a stick figure keeps its shape and fills its box', () => {
  const p = { nose: [0.5, 0.2], leftHip: [0.75, 0.4], rightHip: [0.25, 0.4] };
  const upright = { nose: { x: 50, y: 110 }, leftHip: { x: 100, y: 190 }, rightHip: { x: 0, y: 190 } };
  expect(Object.fromEntries(fitPoints({ a: 0.5, p }, box))).toEqual(upright);
  expect(fitPoints({ a: 0.5, m: true, p }, box).get('leftHip')).toEqual({ x: 0, y: 190 });
});

test('what is missing or damaged in a stored figure is left out', () => {
  const shoulders = { leftShoulder: [0.6, 0.3], rightShoulder: [0.4, 0.3, 9] };
  const damaged = { nose: [0.1], leftHip: 'x', rightHip: [null, 1] };
  const points = fitPoints({ p: { ...shoulders, ...damaged } }, box);
  expect([...points.keys()]).toEqual(['leftShoulder', 'rightShoulder']);
  expect(points.get('leftShoulder')).toEqual({ x: expect.closeTo(100), y: expect.closeTo(149.75) });
  expect(points.get('rightShoulder')).toEqual({ x: expect.closeTo(0), y: expect.closeTo(149.75) });

  for (const none of [undefined, [], {}, { p: {} }, { p: 'x' }]) expect(fitPoints(none, box).size).toBe(0);
});
