import { expect, test } from 'vitest';
import { bestOf, openAtFirst } from './segment_timeline_card';

type Segments = Parameters<typeof openAtFirst>[0];

test.each<[scores: number[], open: number[], best: number | undefined]>([
  [[0.5], [0], undefined],
  [[0.5, 0.7, 0.7], [0, 1, 2], 1],
  [[0.8, 0.6, 0.6, 0.9], [1], 3],
])('segments of %j: open at first %j, best %s', (scores, open, best) => {
  const segments = scores.map((averageScore, index) => ({ index, averageScore })) as unknown as Segments;
  expect([...openAtFirst(segments)]).toEqual(open);
  expect(bestOf(segments)).toBe(best);
});
