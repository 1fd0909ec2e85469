import { translate } from '../../l10n/translate';
import css from './finish_view.module.css';

/** A circle closes, then a tick is drawn in it. */
export const FinishView = () => (
  <section class={css.finish} role="status">
    <svg viewBox="0 0 100 100" aria-hidden>
      <circle class={css.circle} cx={50} cy={50} r={50} pathLength={1} />
      <path class={css.tick} d="M20 50 40 70 80 40" pathLength={1} />
    </svg>
    <p>{translate('settlementDone')}</p>
  </section>
);
