import { translate } from '../l10n/translate';
import css from './count_down2_view.module.css';

/** Seconds of rest, inside a ring that empties. It keeps no time of its own. */
export function CountDown2View({ total, remaining }: { total: number; remaining: number }) {
  const share = total > 0 ? Math.min(1, remaining / total) : 0;
  return (
    <div class={css.view} role="timer">
      <svg class={css.ring} aria-hidden="true">
        <circle class={css.disc} cx="50%" cy="50%" />
        {share > 0 && <circle cx="50%" cy="50%" pathLength={1} stroke-dasharray={`${share} 1`} />}
      </svg>
      <p>
        <strong>{remaining}</strong>
        {translate('restCountdown')}
      </p>
    </div>
  );
}
