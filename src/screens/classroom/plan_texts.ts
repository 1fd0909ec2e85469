import { rxDurationLabel } from '../../backend/redeem_courses';
import { dayTitle, type RxPlan, type RxPlanDay } from '../../backend/redeem_plans';
import { translateWithParams } from '../../l10n/translate';

/** "Day 3 of 14", or only how long the plan is when the backend doesn't count its days */
export const dayCount = ({ todayDayNo, days }: RxPlan) =>
  todayDayNo === null
    ? translateWithParams('planDays', { days })
    : translateWithParams('planDayOf', { number: todayDayNo, days });

/** "8 min · Sun salutation" */
export const taskOf = (day: RxPlanDay) =>
  [rxDurationLabel(day.durationMin * 60), dayTitle(day)].filter(Boolean).join(' · ');
