import type { PullUpData } from '../../backend/history_net';
import { translateWithParams } from '../../l10n/translate';
import { addDays, localDay, mondayOf, parseTime } from '../../platform/local_time';

export const statisticsDateTypes = ['week', 'month', 'year', 'total'] as const;
export type StatisticsDateType = (typeof statisticsDateTypes)[number];

/** The first moment and the last, both within */
export type TimeRange = readonly [start: number, end: number];

const newYear = (moment: number, later: number) => new Date(new Date(moment).getFullYear() + later, 0, 1).getTime();

/** Where the period around a moment begins, or one that many periods later */
const startOf: Record<StatisticsDateType, (moment: number, later: number) => number> = {
  week: (moment, later) => addDays(mondayOf(moment), 7 * later),
  month: (moment, later) => {
    const day = new Date(moment);
    return new Date(day.getFullYear(), day.getMonth() + later, 1).getTime();
  },
  year: newYear,
  total: (moment, later) => newYear(moment, 7 * later - 6), // Seven years, of which this is the last.
};

export const timeRangeAround = (type: StatisticsDateType, moment: number): TimeRange => [
  startOf[type](moment, 0),
  startOf[type](moment, 1) - 1,
];

/** The total has neither a next nor a previous one. */
export const movedRange = (type: StatisticsDateType, range: TimeRange, later: number): TimeRange =>
  type === 'total' ? range : timeRangeAround(type, startOf[type](range[0], later));

const lettersOfDay: Record<StatisticsDateType, number> = { week: 10, month: 10, year: 7, total: 4 };

/**
 * One row for each day, month or year of the range, in that order. Of several rows of one day only the first counts; those
 * of a month or year are added up.
 */
export function bucketsOf(
  type: StatisticsDateType,
  range: TimeRange,
  rows: readonly PullUpData[],
  empty: PullUpData,
): PullUpData[] {
  const slots = slotsOf(type, range);
  if (type === 'week' || type === 'month') {
    return slots.map((day) => rows.find(({ todayDate }) => todayDate === day) ?? { ...empty, todayDate: day });
  }
  const buckets = new Map(
    slots.map((slot) => [
      slot,
      { ...empty, todayDate: type === 'total' ? translateWithParams('yearLabel', { year: slot }) : slot },
    ]),
  );
  for (const row of rows) {
    const moment = parseTime(row.todayDate);
    const bucket = moment === undefined ? undefined : buckets.get(localDay(moment).slice(0, lettersOfDay[type]));
    if (!bucket) continue;
    bucket.burnCalories += row.burnCalories;
    bucket.exerciseNumber += row.exerciseNumber;
    bucket.exerciseTime += row.exerciseTime;
  }
  return [...buckets.values()];
}

/** 2026-03-01, 2026-03 or 2026 */
function slotsOf(type: StatisticsDateType, [start, end]: TimeRange) {
  const slots = new Set<string>();
  for (let day = start; day <= end; day = addDays(day, 1)) slots.add(localDay(day).slice(0, lettersOfDay[type]));
  return [...slots];
}
