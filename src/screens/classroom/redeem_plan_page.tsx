import type { ComponentChildren } from 'preact';
import { today, type RxPlan } from '../../backend/redeem_plans';
import { translate, translateWithParams } from '../../l10n/translate';
import { clamp } from '../../platform/numbers';
import { CustomAppBar } from '../../ui/custom_app_bar';
import { PullToRefresh } from '../../ui/pull_to_refresh';
import { CardButton, DarkCard, WhiteCard } from '../shared/cards';
import { CoverPicture } from '../shared/cover_picture';
import { GradientButton } from '../shared/gradient_button';
import { PageDataView } from '../shared/page_data_view';
import { PlanWeekStrip } from '../shared/plan_week_strip';
import { dayCount, taskOf } from './plan_texts';
import type { PlanOverview, RedeemPlanController } from './redeem_plan_controller';
import css from './redeem_plan_page.module.css';

declare module '../../platform/navigator' {
  interface RouteMap {
    '/redeem_plan': object;
  }
}

interface Props {
  plan: RedeemPlanController;
}

/** Weeks of trainings, a course for each day: the plan under way, and those that could be joined. */
export const RedeemPlanPage = ({ plan }: Props) => (
  <main class={css.page}>
    <CustomAppBar title={translate('trainingPlans')} />
    <PullToRefresh refresh={plan.load}>
      <PageDataView of={plan.overview}>{(overview) => <Overview plan={plan} {...overview} />}</PageDataView>
    </PullToRefresh>
  </main>
);

function Overview({ plan, plans, current, countedAt }: Props & PlanOverview) {
  const underWay = plans.filter(({ active }) => active);
  const others = plans.filter(({ active }) => !active);
  return (
    <div class={css.content}>
      {current ? (
        <section class={css.current}>
          <h2>{current.name}</h2>
          {current.deviceNote && <p>{current.deviceNote}</p>}
          <PlanWeekStrip plan={current} now={countedAt} />
          <TodayCard plan={plan} current={current} />
        </section>
      ) : (
        <WhiteCard class={css.none}>{translate(plans.length === 0 ? 'noPlans' : 'noCurrentPlan')}</WhiteCard>
      )}
      {underWay.length > 0 && (
        <Section title={translate('plansUnderWay')}>
          {underWay.map((one) => (
            <PlanRow key={one.id} plan={one} isCurrent={one.id === current?.id} onTap={() => plan.show(one)} />
          ))}
        </Section>
      )}
      {others.length > 0 && (
        <Section title={translate('allPlans')}>
          {others.map((one) => (
            <PlanRow key={one.id} plan={one} onJoin={() => plan.join(one)} />
          ))}
        </Section>
      )}
    </div>
  );
}

const Section = ({ title, children }: { title: string; children: ComponentChildren }) => (
  <section class={css.section}>
    <h2>{title}</h2>
    <ul>{children}</ul>
  </section>
);

interface RowProps {
  plan: RxPlan;
  isCurrent?: boolean;
  onTap?: () => void;
  onJoin?: () => void;
}

function PlanRow({ plan, isCurrent = false, onTap, onJoin }: RowProps) {
  const { name, days, doneDays, deviceNote } = plan;
  return (
    <li>
      <WhiteCard class={css.row} aria-current={isCurrent}>
        <CoverPicture address={plan.coverUrl} class={css.cover} />
        <div>
          {onTap ? (
            <CardButton class={css.name} onClick={onTap}>
              {name}
            </CardButton>
          ) : (
            <h3 class={css.name}>{name}</h3>
          )}
          {plan.active ? (
            <>
              <span class={css.track}>
                <span style={{ width: `${100 * (days > 0 ? clamp(doneDays / days) : 0)}%` }} />
              </span>
              <p>{translateWithParams('planProgress', { done: doneDays, days })}</p>
            </>
          ) : (
            <p>{[translateWithParams('planDays', { days }), deviceNote].filter(Boolean).join(' · ')}</p>
          )}
        </div>
        {onJoin && (
          <button type="button" class={css.join} onClick={onJoin}>
            {translate(plan.todayDayNo === null ? 'joinPlan' : 'restartPlan')}
          </button>
        )}
      </WhiteCard>
    </li>
  );
}

function TodayCard({ plan, current }: Props & { current: RxPlan }) {
  const day = today(current);
  return (
    <DarkCard class={css.today}>
      <small>TODAY · {dayCount(current)}</small>
      <h3>{day ? taskOf(day) : translate('restDay')}</h3>
      {day &&
        (day.done ? (
          <button type="button" class={css.done} disabled>
            {translate('planDayFinished')}
          </button>
        ) : (
          <>
            <GradientButton warm onClick={() => plan.start(day)}>
              {translate('startTodaysTraining')}
            </GradientButton>
            <button type="button" class={css.checkIn} onClick={() => plan.checkIn(current, day)}>
              {translate('checkInByHand')}
            </button>
          </>
        ))}
    </DarkCard>
  );
}
