import { stateOn, type PlanDayState, type RxPlan } from '../../backend/redeem_plans';
import { locale, translate } from '../../l10n/translate';
import { addDays, localDay, mondayOf } from '../../platform/local_time';
import css from './plan_week_strip.module.css';

const dots: Record<PlanDayState, string | undefined> = {
  done: css.done,
  today: css.pending,
  upcoming: css.pending,
  missed: css.pending,
  rest: '',
  outside: '',
};

interface Props {
  plan: RxPlan | undefined;
  /** Milliseconds since 1970 */
  now: number;
}

/** This week from Monday to Sunday, with a dot on each day of the plan. */
export function PlanWeekStrip({ plan, now }: Props) {
  // "Mon" or "一"
  const weekday = new Intl.DateTimeFormat(locale.value, { weekday: locale.value === 'en' ? 'short' : 'narrow' });
  const monday = mondayOf(now);
  return (
    <ol class={css.week}>
      {[0, 1, 2, 3, 4, 5, 6].map((later) => {
        const day = addDays(monday, later);
        const state = plan ? stateOn(plan, day, now) : 'outside';
        return (
          <li key={day} aria-current={localDay(day) === localDay(now) ? 'date' : undefined}>
            <span>{weekday.format(day)}</span>
            <b>{localDay(day).slice(-2)}</b>
            <i class={dots[state]} {...(state === 'done' && { role: 'img', 'aria-label': translate('planDayDone') })} />
          </li>
        );
      })}
    </ol>
  );
}
