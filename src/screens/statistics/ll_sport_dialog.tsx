import * as KoDateTimeUtil from '../../l10n/ko_date_time_util';
import { translate } from '../../l10n/translate';
import type { Route } from '../../platform/navigator';
import { roundHalfAway } from '../../platform/rounding';
import { dp } from '../../ui/dp';
import { KButton } from '../../ui/ko_button';
import { KoCard } from '../../ui/ko_card';
import { ProgressRing } from '../../ui/progress_ring';
import { TintedIcon } from '../../ui/tinted_icon';
import { WorkoutSheet } from './workout_sheet';
import css from './ll_sport_dialog.module.css';

declare module '../../platform/navigator' {
  interface RouteMap {
    /** Speeds are jumps a minute; trips are jumps that the rope has stopped. */
    LLSportDialog: {
      in: {
        count: number;
        /** Seconds */
        time: number;
        kcal: number;
        averageSpeed: number;
        currentJumps: number;
        maxJumps: number;
        maxSpeed: number;
        trips: number;
      };
    };
  }
}

interface Props {
  route: Route<'LLSportDialog'>;
  /** When the workout ended */
  now: number;
}

/** How a workout went for which the rope has told more than its count */
export function LLSportDialog({ route, now }: Props) {
  const { count, time, kcal, averageSpeed, currentJumps, maxJumps, maxSpeed, trips } = route.arguments;
  const times = translate('times');
  const perMinute = `${times}/min`;
  return (
    <WorkoutSheet label={translate('thisSportReport')}>
      <header class={css.head}>
        <h2>{translate('thisSportReport')}</h2>
        <time>{KoDateTimeUtil.currentTimeStr(now)}</time>
      </header>
      <div class={css.result}>
        <div class={css.gauge}>
          {/* 20 kcal fill half of it, and none ever fill it whole. Its colours meet in the gap. */}
          <ProgressRing
            sweep={270}
            progress={kcal / (kcal + 20)}
            strokeWidth={dp(40)}
            backgroundColor="#f4f4f4"
            progressColor="conic-gradient(from 180deg, var(--bar-gradient))"
            fillMs={500}
          >
            <p class={css.kcal}>
              <strong style={{ fontSize: dp(kcal < 100 ? 78 : 62) }}>{kcal.toFixed(2)}</strong> kcal
            </p>
            <p class={css.heat}>
              <TintedIcon name="calories" size={42} />
              {translate('heatConsumption')}
            </p>
          </ProgressRing>
        </div>
        <dl class={css.figures}>
          <Figure icon="sports_duration" label={translate('runtime')} value={KoDateTimeUtil.format(time)} />
          <Figure icon="total_sports_numbers" label={translate('totalHops')} value={count} unit={times} />
          <Figure
            icon="average_duration"
            label={translate('meanVelocity')}
            value={roundHalfAway(averageSpeed)}
            unit={perMinute}
          />
        </dl>
      </div>
      <KoCard.nomal2 class={css.card}>
        <dl>
          <Figure label={translate('maximumLinkJump')} value={maxJumps} unit={times} />
          <Figure label={translate('maxSpeed')} value={roundHalfAway(maxSpeed)} unit={perMinute} />
          <Figure label={translate('currentJump')} value={currentJumps} unit={times} />
          <Figure label={translate('tripRopes')} value={trips} unit={times} />
        </dl>
      </KoCard.nomal2>
      <KButton.nomal width={328} height={115} radius={56} onClick={() => route.close()}>
        {translate('close')}
      </KButton.nomal>
    </WorkoutSheet>
  );
}

const Figure = ({
  icon,
  label,
  value,
  unit,
}: {
  icon?: string;
  label: string;
  value: string | number;
  unit?: string;
}) => (
  <div>
    <dt>
      {icon && <TintedIcon name={icon} size={50} />}
      {label}
    </dt>
    <dd>
      {value}
      {unit && <small>{unit}</small>}
    </dd>
  </div>
);
