import { translate } from '../l10n/translate';
import { dp } from './dp';
import { ProgressRing } from './progress_ring';
import css from './count_down2_view.module.css';

/** Seconds of rest, inside a ring that empties. It keeps no time of its own. */
export const CountDown2View = ({ total, remaining }: { total: number; remaining: number }) => (
  <div class={css.view} role="timer">
    <ProgressRing
      progress={total > 0 ? remaining / total : 0}
      strokeWidth={dp(50)}
      backgroundColor="none"
      progressColor="var(--primary)"
    >
      <strong>{remaining}</strong>
      {translate('restCountdown')}
    </ProgressRing>
  </div>
);
