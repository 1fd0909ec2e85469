import { addDays, localDay, parseTime } from '../src/platform/local_time.ts';
import type { Member, Workout } from './members.ts';

const perSession: Record<string, number> = { 单杠: 24, 健腹轮: 45, 仰卧划船机: 120 };

/** Kinds that a veteran has never used, and one that they have tried on a single day */
const neverUsed = ['爬楼机'];
const triedOnce = '曲线塑机';

/** What a veteran did on a day: the same whenever it is asked, so that years of it need no storage. */
function pastWorkout(deviceType: string, todayDate: string): Workout | undefined {
  const letters = [...(deviceType + todayDate)];
  const seed = (letters.reduce((sum, letter) => (sum * 31 + letter.codePointAt(0)!) % 9973, 7) * 7919) % 9973;
  if (seed % 7 > 2 && deviceType !== triedOnce) return undefined;
  const effort = 0.6 + (seed % 90) / 100;
  const exerciseTime = Math.round(900 * effort);
  return {
    todayDate,
    deviceType,
    exerciseNumber: Math.round((perSession[deviceType] ?? 800) * effort),
    exerciseTime,
    burnCalories: Math.round(exerciseTime * 1.7) / 10,
  };
}

/** One row for each day on which there was a workout; both ends are days such as 2025-03-01. */
export function workoutsBetween(member: Member, deviceType: string, startDate: string, endDate: string) {
  const now = Date.now();
  const today = localDay(now);
  const hasUsed = (day: string) =>
    !neverUsed.includes(deviceType) && (deviceType !== triedOnce || day === localDay(addDays(now, -1)));
  const rows: ReturnType<typeof exerciseRow>[] = [];
  for (let moment = parseTime(startDate)!; localDay(moment) <= endDate; moment = addDays(moment, 1)) {
    const day = localDay(moment);
    const past = member.isVeteran && day < today && hasUsed(day) ? pastWorkout(deviceType, day) : undefined;
    const own = member.workouts.filter((row) => row.deviceType === deviceType && row.todayDate === day);
    const parts = past ? [past, ...own] : own;
    if (parts.length > 0) rows.push(exerciseRow(member, rows.length + 1, parts));
  }
  return rows;
}

/** Workouts in the shape of one exercise row */
export function exerciseRow(member: Member, id: number, parts: Workout[]) {
  const sum = (key: 'exerciseNumber' | 'exerciseTime' | 'burnCalories') =>
    parts.reduce((total, part) => total + part[key], 0);
  return {
    ...parts[0]!,
    exerciseNumber: sum('exerciseNumber'),
    exerciseTime: sum('exerciseTime'),
    burnCalories: sum('burnCalories'),
    id,
    isDel: '否',
    userId: member.user.userId,
  };
}
