import { expect, test } from 'vitest';
import * as z from 'zod/mini';
import { rxTrainingReportItem } from '../../backend/redeem_reports';
import { hasWeekCompare, profileStats } from './profile_stats';

const stats = (reports: object[]) =>
  profileStats(
    reports.map((report) => z.parse(rxTrainingReportItem, report)),
    new Date('2026-04-01T12:00').getTime(), // A Wednesday. On the Sunday before, summer time begins in Europe.
  );
const axes = (...scores: [key: string, score: number][]) =>
  JSON.stringify(scores.map(([key, score]) => ({ key, score })));

test('trainings add up; posture tests and what was not measured stay out', () => {
  const { trainingDays, totalKcal, avgScore } = stats([
    { startedAt: '2026-03-30 08:00:00', kcal: 40, scorePercent: 80 },
    { startedAt: '2026-03-30 20:00:00', kcal: 0, scorePercent: 85 },
    { kcal: 60, scorePercent: 0 },
    { startedAt: '2026-03-31 08:00:00', kcal: 900, scorePercent: 10, courseCode: 'posture-baseline' },
  ]);
  expect({ trainingDays, totalKcal, avgScore }).toEqual({ trainingDays: 1, totalKcal: 100, avgScore: 83 });
  expect(stats([])).toMatchObject({ trainingDays: 0, totalKcal: undefined, avgScore: undefined });
});

test('each calendar week has its own mean of every axis', () => {
  const both = stats([
    { startedAt: '2026-03-30 00:00:00', axesJson: axes(['rhythm', 71], ['power', 50]) },
    { startedAt: '2026-04-05 23:59:59', axesJson: axes(['rhythm', 72]) },
    { startedAt: '2026-04-06 00:00:00', axesJson: axes(['rhythm', 1]) },
    { startedAt: '2026-03-29 23:59:59', axesJson: axes(['rhythm', 60]) },
    { startedAt: '2026-03-23 00:00:00', axesJson: axes(['rhythm', 64]) },
    { startedAt: '2026-03-22 23:59:59', axesJson: axes(['rhythm', 1]) },
    { startedAt: '2026-03-31 10:00:00', axesJson: 'damaged' },
    { axesJson: axes(['rhythm', 1]) },
  ]);
  expect([[...both.thisWeek], [...both.lastWeek]]).toEqual([
    [
      ['rhythm', 72],
      ['power', 50],
    ],
    [['rhythm', 62]],
  ]);
  expect(hasWeekCompare(both)).toBe(true);
  expect(hasWeekCompare(stats([{ startedAt: '2026-03-30 09:00:00', axesJson: axes(['rhythm', 7]) }]))).toBe(false);
});
