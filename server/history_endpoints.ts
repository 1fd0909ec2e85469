import { daysBetween, localDay, mondayOf, parseTime } from '../src/platform/local_time.ts';
import { people } from './demo/people.ts';
import type { Endpoints } from './endpoints.ts';
import type { Member, Workout } from './members.ts';
import { exerciseRow, workoutsBetween } from './workouts.ts';

/** The first day that a board counts */
const startOf: Record<string, (now: number) => string> = {
  day: localDay,
  week: (now) => localDay(mondayOf(now)),
  month: (now) => `${localDay(now).slice(0, 8)}01`,
};

function rank(member: Member, deviceType: string, rankType: string) {
  const now = Date.now();
  const todayDate = localDay(now);
  const firstDate = (startOf[rankType] ?? localDay)(now);
  const days = 1 + daysBetween(parseTime(firstDate)!, now);
  const exercise = { deviceType, todayDate, exerciseTime: 0, burnCalories: 0 };
  const others = people.map(({ userId, userName, avatar, count }) => ({
    userId,
    userName,
    avatar,
    exerciseData: { ...exercise, exerciseNumber: count * days, id: userId, userId },
  }));
  const own = workoutsBetween(member, deviceType, firstDate, todayDate);
  const me = { ...member.user, exerciseData: exerciseRow(member, 0, own) };
  const topDatas = [...others, ...(own.length > 0 ? [me] : [])].toSorted(
    (a, b) => b.exerciseData.exerciseNumber - a.exerciseData.exerciseNumber,
  );
  return { myRank: topDatas.indexOf(me as never), topDatas, updateTime: Math.floor(now / 1000) };
}

export const historyEndpoints: Endpoints = {
  'GET appHistory/queryPushUps': ({ member, query }) =>
    workoutsBetween(member, query.deviceType!, query.startDate!, query.endDate!),
  'POST appHistory/addPushUps': ({ member, body }) => {
    const moment = Number(body.todayDate) || Date.now();
    const workout: Workout & { moment: number } = { ...body, moment, todayDate: localDay(moment) };
    // The app sends a workout again if the answer was lost.
    const isThere = member.workouts.some((other) => other.deviceType === workout.deviceType && other.moment === moment);
    if (!isThere) member.workouts.push(workout);
    return exerciseRow(member, member.workouts.length, [workout]);
  },
  'GET appHistory/rank': ({ member, query }) => rank(member, query.deviceType!, query.rankType!),
};
