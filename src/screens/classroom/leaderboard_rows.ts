import type { LeaderboardMetric } from '../../backend/redeem_net';
import { translate, translateWithParams, type MessageKey } from '../../l10n/translate';
import { textIn, type JsonMap } from '../../platform/json_fields';
import { wholeNumberIn } from '../../platform/numbers';
import { roundHalfAway } from '../../platform/rounding';

/** What one person did in the days that are counted, as the backend sends it */
export type LeaderboardRow = JsonMap;

export const userIdOf = (row: LeaderboardRow) => textIn(row.userId);
export const nameOf = (row: LeaderboardRow) => textIn(row.userName).trim() || translate('namelessAthlete');

/** Some numbers come as text. What can't be read counts as nothing. */
function wholeNumber(value: unknown): number {
  if (typeof value === 'number') return roundHalfAway(value);
  return wholeNumberIn(textIn(value)) ?? 0;
}

function duration(seconds: number) {
  if (seconds < 1) return '0 min';
  return seconds > 59 ? `${roundHalfAway(seconds / 60)} min` : `${seconds} s`;
}

const counted = (key: MessageKey, value: unknown) => translateWithParams(key, { count: wholeNumber(value) });

/** By what people are ranked */
export const primaryValue: Record<LeaderboardMetric, (row: LeaderboardRow) => string> = {
  kcal: (row) => `${wholeNumber(row.totalKcal)} kcal`,
  sessions: (row) => counted('leaderboardSessions', row.sessionCount),
  avgScore: (row) => counted('leaderboardPoints', row.avgScore),
  duration: (row) => duration(wholeNumber(row.totalDurationSec)),
};

/** The other three, in the order in which they say most about that one */
export function secondaryLine(row: LeaderboardRow, metric: LeaderboardMetric) {
  const kcal = primaryValue.kcal(row);
  const sessions = primaryValue.sessions(row);
  const average = counted('leaderboardAverage', row.avgScore);
  const time = primaryValue.duration(row);
  const others: Record<LeaderboardMetric, string[]> = {
    kcal: [sessions, average, time],
    sessions: [kcal, average, time],
    avgScore: [sessions, kcal, time],
    duration: [kcal, sessions, average],
  };
  return others[metric].join(' · ');
}
