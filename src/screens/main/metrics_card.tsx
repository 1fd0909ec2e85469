import { translate, translateWithParams, type MessageKey } from '../../l10n/translate';
import { ProgressRing } from '../../ui/progress_ring';
import { WhiteCard } from '../shared/cards';
import type { HomeController } from './home_controller';
import type { StepCounter } from './step_counter';
import css from './metrics_card.module.css';

/** What was walked and trained today. */
export function MetricsCard({ home: { steps, figures } }: { home: HomeController }) {
  const { todayTrainingKcal = '--', todayTrainingMinutes = '--' } = figures.value ?? {};
  return (
    <WhiteCard class={css.card}>
      <header class={css.head}>
        <h2>{translate('todaysMetrics')}</h2>
        {translateWithParams('stepGoal', { count: steps.goal.value })}
      </header>
      <div class={css.ring}>
        <ProgressRing
          progress={isCounting(steps) ? steps.progress.value : 0}
          strokeWidth="calc(100cqw * 10 / 112)"
          backgroundColor="#f0f3f7"
          progressColor="linear-gradient(153deg, #fff, #9ba6b3 45%, #2c323a)"
          fillMs={800}
        >
          <Steps steps={steps} />
        </ProgressRing>
      </div>
      <dl class={css.figures}>
        <Figure label="walkedEstimate" value={steps.distanceKmStr.value} unit="km" />
        <Figure label="caloriesBurned" value={todayTrainingKcal} unit="kcal" />
        <Figure label="timeTrained" value={todayTrainingMinutes} unit="min" />
      </dl>
      {isCounting(steps) && <p class={css.note}>{translate('countsOnScreen')}</p>}
    </WhiteCard>
  );
}

/** The stored steps stand there from the start, before the phone has told whether more can come. */
const isCounting = ({ stepPermission }: StepCounter) => [undefined, 'allowed'].includes(stepPermission.value);

function Steps({ steps }: { steps: StepCounter }) {
  if (isCounting(steps)) {
    return (
      <>
        <b>{steps.todaySteps.value.toLocaleString('en')}</b>
        <span>{translate('stepsTaken')}</span>
      </>
    );
  }
  if (steps.stepPermission.value === 'missing') return <span>{translate('stepSensorMissing')}</span>;
  return (
    <button type="button" onClick={steps.requestStepPermission}>
      {translate('tapForSteps')}
    </button>
  );
}

const Figure = ({ label, value, unit }: { label: MessageKey; value: string | number; unit: string }) => (
  <div>
    <dt>{translate(label)}</dt>
    <dd>
      {value} <small>{unit}</small>
    </dd>
  </div>
);
