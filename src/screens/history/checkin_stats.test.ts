import { expect, test } from 'vitest';
import { checkinStatsOf } from './checkin_stats';

const now = new Date(2025, 2, 2, 7).getTime();
/** At five in the evening, so many days ago. */
const trainedOn = (...daysAgo: number[]) =>
  daysAgo.map((days) => ({ startedAt: new Date(2025, 2, 2 - days, 17).getTime(), durationSec: 45 }));

test.each([
  ['today and the days before, into another month', [0, 1, 2], 3],
  ['not yet today', [1, 2], 2],
  ['the last one two days ago', [2, 3], 0],
  ['several a day, with a gap', [0, 0, 0, 2], 1],
  ['tomorrow, by a wrong clock', [-1], 0],
  ['never', [], 0],
])('a streak: %s', (_, daysAgo, streakDays) => {
  const totalMinutes = Math.round((daysAgo.length * 45) / 60);
  expect(checkinStatsOf(trainedOn(...daysAgo), now)).toEqual({
    streakDays,
    sessionCount: daysAgo.length,
    totalMinutes,
  });
});
