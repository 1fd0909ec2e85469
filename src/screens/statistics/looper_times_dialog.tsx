import { useSignal } from '@preact/signals';
import { translate, translateWithParams } from '../../l10n/translate';
import type { Route } from '../../platform/navigator';
import { clamp } from '../../platform/numbers';
import { HeldButton } from '../../ui/held_button';
import { WorkoutSheet } from './workout_sheet';
import css from './looper_times_dialog.module.css';

declare module '../../platform/navigator' {
  interface RouteMap {
    /** Takes the moves and the seconds of one group. Gives how many groups to train, once the person starts. */
    LooperTimesDialog: { in: { actionCount: number; duration: number }; out: number };
  }
}

const most = 100;

/** Begun minutes count. */
const minuterDuraton = (seconds: number) => Math.max(1, Math.ceil(seconds / 60));

export function LooperTimesDialog({ route }: { route: Route<'LooperTimesDialog'> }) {
  const { actionCount, duration } = route.arguments;
  const groups = useSignal(1);
  const change = (by: number) => (groups.value = clamp(groups.value + by, 1, most));
  const minutes = minuterDuraton(duration * groups.value);
  return (
    <WorkoutSheet label={translate('groupsToTrain')}>
      <h2>{translate('groupsToTrain')}</h2>
      <div class={css.choice}>
        <p>
          {translateWithParams('movesInGroup', { count: actionCount })}
          <small>{translateWithParams('lastsAboutMinutes', { minutes })}</small>
        </p>
        <div class={css.stepper} role="group" aria-label={translate('trainingGroups')}>
          <HeldButton
            aria-label={translate('oneGroupLess')}
            aria-disabled={groups.value === 1}
            onStep={() => change(-1)}
          >
            −
          </HeldButton>
          <output>{groups}</output>
          <HeldButton
            aria-label={translate('oneGroupMore')}
            aria-disabled={groups.value === most}
            onStep={() => change(1)}
          >
            +
          </HeldButton>
        </div>
      </div>
      <button type="button" class={css.start} onClick={() => route.close(groups.value)}>
        {translate('start')}
      </button>
    </WorkoutSheet>
  );
}
