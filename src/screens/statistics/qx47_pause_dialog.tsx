import { format2 } from '../../l10n/ko_date_time_util';
import { translate, translateWithParams } from '../../l10n/translate';
import type { Route } from '../../platform/navigator';
import { CountDown2View } from '../../ui/count_down2_view';
import { KButton } from '../../ui/ko_button';
import { TintedIcon } from '../../ui/tinted_icon';
import type { RestCountdown } from './rest_countdown';
import { WorkoutSheet } from './workout_sheet';
import css from './qx47_dialogs.module.css';

declare module '../../platform/navigator' {
  interface RouteMap {
    /** True when the next group begins, by itself or because the person is ready. */
    QX47PauseDialog: {
      in: {
        /** Of the group that has ended */
        trainSeconds: number;
        /** Repetitions a minute */
        averageSpeed: number;
        restSeconds: number;
        /** The one that has ended, from 1 */
        currentGroup: number;
        totalGroups: number;
      };
      out: boolean;
    };
  }
}

interface Props {
  route: Route<'QX47PauseDialog'>;
  rest: RestCountdown;
}

export function QX47PauseDialog({ route, rest }: Props) {
  const { trainSeconds, averageSpeed, currentGroup, totalGroups } = route.arguments;
  return (
    <WorkoutSheet label={translate('restCountdown')}>
      <div class={css.rest}>
        <dl>
          <div>
            <dt>
              <TintedIcon name="sports_numbers" size={30} />
              {translate('meanVelocity')}
            </dt>
            <dd>
              {averageSpeed} <small>{translate('repsPerMinute')}</small>
            </dd>
          </div>
          <div>
            <dt>
              <TintedIcon name="sports_duration" size={30} />
              {translate('groupTrainingTime')}
            </dt>
            <dd>{format2(trainSeconds)}</dd>
          </div>
        </dl>
        <div class={css.countdown}>
          <CountDown2View total={rest.countdownSeconds.value} remaining={rest.remaining.value} />
        </div>
      </div>
      <p class={css.progress}>{translateWithParams('groupProgress', { current: currentGroup, total: totalGroups })}</p>
      <div class={css.answers}>
        <KButton.outlined class={css.delay ?? ''} width={328} height={115} radius={56} onClick={rest.delay}>
          {translate('delayRest')}
        </KButton.outlined>
        <KButton.nomal class={css.next ?? ''} width={328} height={115} radius={56} onClick={() => route.close(true)}>
          {translate('nextGroup')}
        </KButton.nomal>
      </div>
    </WorkoutSheet>
  );
}
