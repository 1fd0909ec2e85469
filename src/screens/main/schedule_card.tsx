import { useContext } from 'preact/hooks';
import { dayTitle, today, type RxPlan } from '../../backend/redeem_plans';
import { translate, translateWithParams, type MessageKey } from '../../l10n/translate';
import { Surroundings } from '../../ui/surroundings';
import { WhiteCard } from '../shared/cards';
import { PlanWeekStrip } from '../shared/plan_week_strip';
import type { HomeController } from './home_controller';
import css from './schedule_card.module.css';

/** The plan with its task for today; `missing` if there is none */
export function planText({ currentPlan, planState }: HomeController, missing: MessageKey) {
  if (currentPlan.value) return todayText(currentPlan.value);
  if (planState.value === 'loading') return '…';
  return translate(planState.value === 'failed' ? 'planNotLoaded' : missing);
}

function todayText(plan: RxPlan) {
  const day = today(plan);
  if (!day) return translateWithParams('planRestsToday', { plan: plan.name });
  return translateWithParams(day.done ? 'planIsDoneToday' : 'planTrainsToday', {
    plan: plan.name,
    title: dayTitle(day),
  });
}

/** The week of the plan that is under way, and the way to today's training. */
export function ScheduleCard({ home }: { home: HomeController }) {
  const { navigator } = useContext(Surroundings);
  const plan = home.currentPlan.value;
  const task = plan && today(plan);
  return (
    <WhiteCard class={css.card}>
      <header class={css.head}>
        <h2>{translate('trainingTimetable')}</h2>
        <button type="button" onClick={() => navigator.push('/redeem_plan')}>
          {translate('trainingPlans')} ›
        </button>
      </header>
      <PlanWeekStrip plan={plan} now={home.now.value} />
      <div class={css.today}>
        <p>{planText(home, 'planMissing')}</p>
        {task && !task.done && (
          <button type="button" onClick={() => navigator.push('/redeem_course', { courseCode: task.courseCode })}>
            {translate('goToTraining')} ›
          </button>
        )}
        {!plan && home.planState.value === 'failed' && (
          <button type="button" onClick={home.loadMissing}>
            {translate('retry')}
          </button>
        )}
      </div>
    </WhiteCard>
  );
}
