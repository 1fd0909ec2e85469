import * as z from 'zod/mini';
import { daysBetween } from '../platform/local_time';
import { integer, integerOrNull, readableObjects, text } from './lenient_fields';

const rxPlanDay = z.object({
  /** 1 on the plan's first day */
  dayNo: integer,
  courseCode: text,
  courseTitle: text,
  lessonTitle: text,
  durationMin: integer,
  done: z.pipe(
    integer,
    z.transform((value) => value > 0),
  ),
});
export type RxPlanDay = z.infer<typeof rxPlanDay>;

export const rxPlan = z.object({
  id: integer,
  name: text,
  /** How long the plan is */
  days: integer,
  coverUrl: text,
  deviceNote: text,
  todayDayNo: integerOrNull,
  doneDays: integer,
  active: z.pipe(
    integer,
    z.transform((value) => value === 1),
  ),
  dayList: readableObjects(rxPlanDay),
});
export type RxPlan = z.infer<typeof rxPlan>;

/** `rest` has no course; `outside` lies before or after the plan. */
export type PlanDayState = 'done' | 'today' | 'missed' | 'upcoming' | 'rest' | 'outside';

const dayAt = (plan: RxPlan, dayNo: number | null) => plan.dayList.find((day) => day.dayNo === dayNo);

export const today = (plan: RxPlan) => (plan.active ? dayAt(plan, plan.todayDayNo) : undefined);

/** The plan's own number of a calendar day; both moments in milliseconds */
function dayNoOn(plan: RxPlan, day: number, now: number): number | null {
  return plan.todayDayNo === null ? null : plan.todayDayNo + daysBetween(now, day);
}

export function stateOn(plan: RxPlan, date: number, now: number): PlanDayState {
  const dayNo = dayNoOn(plan, date, now);
  if (dayNo === null || dayNo <= 0 || dayNo > plan.days) return 'outside';
  const day = dayAt(plan, dayNo);
  if (!day) return 'rest';
  if (day.done) return 'done';
  if (dayNo === plan.todayDayNo) return 'today';
  return dayNo < plan.todayDayNo! ? 'missed' : 'upcoming';
}

export const dayTitle = (day: RxPlanDay) => day.lessonTitle || day.courseTitle;
