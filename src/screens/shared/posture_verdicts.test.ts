import { expect, test } from 'vitest';
import { readPosture } from './posture_verdicts';

test('a stored posture test is read as far as it makes sense', () => {
  const posture = { shoulder: '左肩较高', knee: 3, symmetry: 79.5 };
  const found = { shoulder: '左肩较高', knee: '未判断', pelvis: '未检测', symmetry: 80 };
  expect(readPosture({ posture, standFrame: { a: 1 } })).toEqual({ ...found, standFrame: { a: 1 } });
  const nothing = { ...found, shoulder: '未判断', symmetry: undefined };
  expect([readPosture({}), readPosture({ posture: [], standFrame: 'x' })]).toEqual([nothing, nothing]);
});
