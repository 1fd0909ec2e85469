/**
 * Times as records keep them: what the phone's clock shows, without a zone. `toISOString` would write another hour, and
 * `new Date('2025-03-01')` would read midnight in Greenwich. Moments are milliseconds since 1970, as a `Clock` gives them.
 */

const two = (number: number) => String(number).padStart(2, '0');

/** 2025-03-01 */
export function localDay(moment: number): string {
  const time = new Date(moment);
  return `${String(time.getFullYear()).padStart(4, '0')}-${two(time.getMonth() + 1)}-${two(time.getDate())}`;
}

/** 2025-03-01T09:30:15.123 */
export function localIso(moment: number): string {
  const time = new Date(moment);
  const clock = [time.getHours(), time.getMinutes(), time.getSeconds()].map(two).join(':');
  return `${localDay(moment)}T${clock}.${String(time.getMilliseconds()).padStart(3, '0')}`;
}

/** 2025-03-01 09:30:15, as the backend reads and writes it */
export const localDateTime = (moment: number) => localIso(moment).slice(0, 19).replace('T', ' ');

/** 03-01 09:30, for lists in which the year goes without saying */
export const localShortTime = (moment: number) => localDateTime(moment).slice(5, 16);

/** The same time of day some days later or earlier, also across a change to summer time. */
export function addDays(moment: number, days: number): number {
  const time = new Date(moment);
  return time.setDate(time.getDate() + days);
}

/** Midnight before the moment */
const startOfDay = (moment: number) => new Date(moment).setHours(0, 0, 0, 0);

/** Midnight at the start of the week, which begins on Monday. The other days are `addDays` away. */
export function mondayOf(moment: number): number {
  // Not from today's midnight: where summer time begins at midnight, that day starts at one.
  return startOfDay(addDays(moment, -((new Date(moment).getDay() + 6) % 7)));
}

/** How many calendar days later, whatever the time of day. */
export function daysBetween(earlier: number, later: number): number {
  const dayNumber = (moment: number) => {
    const time = new Date(moment);
    return Date.UTC(time.getFullYear(), time.getMonth(), time.getDate()) / 86_400_000;
  };
  return dayNumber(later) - dayNumber(earlier);
}

const timePattern =
  /^(\d{4}-\d\d-\d\d)(?:[T ](\d\d:\d\d)(?::(\d\d)(?:[.,](\d{1,9}))?)?(?: ?(Z|[+-]\d\d(?::?\d\d)?))?)?$/i;

/** Reads a date with or without a time of day; without a zone it is local. Nothing when the text is no such time. */
export function parseTime(text: string): number | undefined {
  const [, day, minutes = '00:00', seconds = '00', fraction = '', zone = ''] = timePattern.exec(text.trim()) ?? [];
  if (!day) return undefined;
  const offset = /^[+-]/.test(zone)
    ? `${zone.slice(0, 3)}:${zone.slice(3).replace(':', '') || '00'}`
    : zone.toUpperCase();
  const moment = Date.parse(`${day}T${minutes}:${seconds}.${fraction.slice(0, 3).padEnd(3, '0')}${offset}`);
  return Number.isNaN(moment) ? undefined : moment;
}

/** A stored time; what is missing or unreadable becomes the start of 1970, so that the record itself survives. */
export function storedTime(value: unknown): number {
  return (typeof value === 'string' ? parseTime(value) : undefined) ?? 0;
}
