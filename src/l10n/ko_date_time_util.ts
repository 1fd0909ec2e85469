import { localDay } from '../platform/local_time';
import { roundHalfAway } from '../platform/rounding';
import { locale, translateWithParams } from './translate';

const two = (number: number) => String(number).padStart(2, '0');

function parts(duration: number) {
  const seconds = Math.trunc(duration);
  return { hours: Math.trunc(seconds / 3600), minutes: Math.trunc((seconds % 3600) / 60), seconds: seconds % 60 };
}

/** 01:02:05, and 25:00:00 for more than a day: sums of a year get there. */
export function format(duration: number) {
  const { hours, minutes, seconds } = parts(duration);
  return [hours, minutes, seconds].map(two).join(':');
}

/** 02:05, also for an hour more. */
export function format2(duration: number) {
  const { minutes, seconds } = parts(duration);
  return [minutes, seconds].map(two).join(':');
}

/** "1 小时2 分钟": begun minutes count, nothing is left out but zeros. */
export function format3(duration: number) {
  const { hours, minutes, seconds } = parts(duration);
  const begun = minutes + (seconds > 0 ? 1 : 0);
  const texts = [
    hours > 0 && translateWithParams('hoursSpent', { h: hours }),
    begun > 0 && translateWithParams('wholeMinutes', { m: begun }),
  ];
  return texts.filter(Boolean).join('').trimEnd();
}

/** "45s", "2 min 5 s", "1 h 2 min": for cards and reports */
export function formatDuration(duration: number) {
  const seconds = Math.trunc(duration);
  const minutes = Math.trunc(seconds / 60);
  if (minutes < 1) return `${seconds}s`;
  if (minutes >= 60)
    return translateWithParams('durationHoursMinutes', { h: Math.trunc(minutes / 60), m: minutes % 60 });
  if (seconds % 60) return translateWithParams('durationMinutesSeconds', { m: minutes, s: seconds % 60 });
  return translateWithParams('durationMinutes', { m: minutes });
}

/** "13" and "min", or "45" and "s", for figures whose unit is set smaller. */
export function durationValue(seconds: number): { value: string; unit: 'min' | 's' } {
  return seconds < 60
    ? { value: String(Math.trunc(seconds)), unit: 's' }
    : { value: String(roundHalfAway(seconds / 60)), unit: 'min' };
}

/** 01:05, and 75:00 past the hour: a moment or the length of a video, a ride */
export function formatVideoMs(milliseconds: number) {
  const seconds = Math.trunc(milliseconds / 1000);
  return `${two(Math.trunc(seconds / 60))}:${two(seconds % 60)}`;
}

/** The first hour of each part of the day, as Chinese names them */
const partsOfDay: [fromHour: number, name: string][] = [
  [0, '凌晨'],
  [5, '早晨'],
  [8, '上午'],
  [11, '中午'],
  [13, '下午'],
  [16, '傍晚'],
  [19, '晚上'],
];

/** "2024-05-01 15:07" or "2024-05-01 下午 03点07分", for results and share cards */
export function currentTimeStr(moment: number) {
  const time = new Date(moment);
  const [hour, minute] = [time.getHours(), two(time.getMinutes())];
  if (locale.value === 'en') return `${localDay(moment)} ${two(hour)}:${minute}`;

  const partOfDay = partsOfDay.findLast(([fromHour]) => hour >= fromHour)![1];
  return `${localDay(moment)} ${partOfDay} ${two(hour % 12 || 12)}点${minute}分`;
}
