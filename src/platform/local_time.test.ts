import { expect, test } from 'vitest';
import { addDays, daysBetween, localDay, localIso, mondayOf, parseTime, storedTime } from './local_time';

process.env.TZ = 'America/New_York'; // Far from Greenwich, with summer time. Each test file has a process of its own.

test('is written as the clock shows it and read back as the same moment', () => {
  const evening = new Date(2025, 2, 1, 21, 5, 7, 45).getTime();
  expect(localIso(evening)).toBe('2025-03-01T21:05:07.045');
  expect(localDay(evening)).toBe('2025-03-01');
  expect(parseTime(localIso(evening))).toBe(evening);
});

test.each([
  ['2025-03-01', new Date(2025, 2, 1)],
  ['2025-03-01 09:30', new Date(2025, 2, 1, 9, 30)],
  ['2025-03-01 09:30:15', new Date(2025, 2, 1, 9, 30, 15)],
  ['2025-03-01T09:30:15.123456', new Date(2025, 2, 1, 9, 30, 15, 123)],
  ['2025-03-01T09:30:15.1Z', new Date(Date.UTC(2025, 2, 1, 9, 30, 15, 100))],
  ['2025-03-01T09:30:15+0800', new Date(Date.UTC(2025, 2, 1, 1, 30, 15))],
  ['2025-03-01T09:30:15+08', new Date(Date.UTC(2025, 2, 1, 1, 30, 15))],
  ['2025-13-01', undefined],
  ['1740819015', undefined],
  ['March 1, 2025', undefined],
  ['', undefined],
])('reads "%s"', (text, expected) => {
  expect(parseTime(text)).toBe(expected?.getTime());
});

test('a stored time that cannot be read is the start of 1970', () => {
  expect([undefined, null, 12, 'garbage'].map(storedTime)).toEqual([0, 0, 0, 0]);
});

test('a day later is the same time of day, also when the clocks change', () => {
  expect(localIso(addDays(new Date(2025, 2, 8, 9).getTime(), 1))).toBe('2025-03-09T09:00:00.000');
  expect(localIso(addDays(new Date(2025, 0, 31, 9).getTime(), -31))).toBe('2024-12-31T09:00:00.000');
});

test('weeks begin on Monday and days are counted by the calendar, also when the clocks change', () => {
  const sunday = new Date(2025, 2, 9, 23, 30).getTime(); // Has 23 hours.
  expect(localIso(mondayOf(sunday))).toBe('2025-03-03T00:00:00.000');
  expect(mondayOf(addDays(sunday, 1))).toBe(new Date(2025, 2, 10).getTime());
  expect([daysBetween(sunday, sunday + 1_800_000), daysBetween(sunday, mondayOf(sunday))]).toEqual([1, -6]);
});

test('a Sunday that begins at one o’clock belongs to a week that began at midnight', () => {
  const { TZ } = process.env;
  process.env.TZ = 'America/Santiago';
  const monday = localIso(mondayOf(new Date(2026, 8, 6, 12).getTime()));
  process.env.TZ = TZ;
  expect(monday).toBe('2026-08-31T00:00:00.000');
});
