import { addDays, localDay } from '../src/platform/local_time.ts';
import { people } from './demo/people.ts';
import type { Endpoints } from './endpoints.ts';
import type { Member } from './members.ts';
import { exerciseRow, workoutsBetween, type Workout } from './workouts.ts';

/** A board counts the last days, so that it isn't empty whenever a week or month begins. */
const daysOnBoard: Record<string, number> = { day: 1, week: 7, month: 30 };

/** Where a person with workouts stands on some boards, whatever they did, so that both ends of a board can be seen */
const givenPlace: Record<string, number> = { 跳绳机: 1, 呼啦圈: 10 };

function rank(member: Member, deviceType: string, rankType: string) {
  const days = daysOnBoard[rankType] ?? 1;
  const now = Date.now();
  const todayDate = localDay(now);
  const exercise = { deviceType, todayDate, exerciseTime: 0, burnCalories: 0 };
  const others = people.map(({ userId, userName, avatar, count }) => ({
    userId,
    userName,
    avatar,
    exerciseData: { ...exercise, exerciseNumber: count * days, id: userId, userId },
  }));
  const own = workoutsBetween(member, deviceType, localDay(addDays(now, 1 - days)), todayDate);
  const me = { ...member.user, exerciseData: exerciseRow(member, 0, own) };
  const next = others[givenPlace[deviceType]! - 1];
  if (next) me.exerciseData.exerciseNumber = next.exerciseData.exerciseNumber + 1;
  const topDatas = [...others, ...(own.length > 0 ? [me] : [])].toSorted(
    (a, b) => b.exerciseData.exerciseNumber - a.exerciseData.exerciseNumber,
  );
  return { myRank: topDatas.indexOf(me as never), topDatas, updateTime: Math.floor(now / 1000) };
}

export const historyEndpoints: Endpoints = {
  'GET appHistory/queryPushUps': ({ member, query }) =>
    workoutsBetween(member, query.deviceType!, query.startDate!, query.endDate!),
  'POST appHistory/addPushUps': ({ member, body }) => {
    const workout: Workout = { ...body, todayDate: localDay(Number(body.todayDate) || Date.now()) };
    member.workouts.push(workout);
    return exerciseRow(member, member.workouts.length, [workout]);
  },
  'GET appHistory/rank': ({ member, query }) => rank(member, query.deviceType!, query.rankType!),
};
