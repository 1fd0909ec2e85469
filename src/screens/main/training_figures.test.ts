import { expect, test } from 'vitest';
import * as z from 'zod/mini';
import { rxTrainingReportItem, summaryOf } from '../../backend/redeem_reports';
import { trainingFigures } from './training_figures';

const report = (fields: object) => summaryOf(z.parse(rxTrainingReportItem, fields));
const now = new Date('2026-03-29T20:00').getTime(); // A Sunday, on which summer time begins in Europe.

test('reports count for the calendar week and day in which they were', () => {
  const reports = [
    { startedAt: '2026-03-29 09:00:00', durationSec: 600, kcal: 40 },
    { startedAt: '2026-03-29 00:00:00', durationSec: 330, rxReportJson: '{"calorie":"many","calories":2.4}' },
    { startedAt: '2026-03-29 10:00:00', rxReportJson: 'damaged' },
    { startedAt: '2026-03-23 00:00:00', durationSec: 900, kcal: 80 },
    { startedAt: '2026-03-22 23:59:59' },
    { startedAt: '2026-03-30 00:00:00' },
    {},
  ].map(report);
  expect(trainingFigures(reports, now)).toEqual({
    weekReportCount: 4,
    totalReportCount: 7,
    todayTrainingMinutes: 16,
    todayTrainingKcal: 42,
  });
});

test('without a training today, and without its calories, nothing is made up', () => {
  const untold = { weekReportCount: 1, totalReportCount: 1, todayTrainingKcal: undefined };
  expect(trainingFigures([report({ created: '2026-03-28 09:00:00', kcal: 9 })], now)).toEqual({
    ...untold,
    todayTrainingMinutes: undefined,
  });
  expect(trainingFigures([report({ created: '2026-03-29 09:00:00', durationSec: 60 })], now)).toEqual({
    ...untold,
    todayTrainingMinutes: 1,
  });
});
