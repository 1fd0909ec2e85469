import { addDays, localDay } from '../../platform/local_time';
import { roundHalfAway } from '../../platform/rounding';

/** How diligent somebody is. */
export interface CheckinStats {
  /** Days in a row with a training, up to today; up to yesterday while there was none today. */
  readonly streakDays: number;
  readonly sessionCount: number;
  readonly totalMinutes: number;
}

interface Checkin {
  readonly startedAt: number;
  readonly durationSec: number;
}

export function checkinStatsOf(trainings: readonly Checkin[], now: number): CheckinStats {
  const days = new Set(trainings.map(({ startedAt }) => localDay(startedAt)));
  let streakDays = 0;
  // From noon: some countries change to summer time at midnight, and that hour would be missing.
  let day = new Date(now).setHours(12);
  if (!days.has(localDay(day))) day = addDays(day, -1);
  for (; days.has(localDay(day)); day = addDays(day, -1)) streakDays++;

  const seconds = trainings.reduce((sum, { durationSec }) => sum + durationSec, 0);
  return { streakDays, sessionCount: trainings.length, totalMinutes: roundHalfAway(seconds / 60) };
}
