import { useState } from 'preact/hooks';
import { translate } from '../../../l10n/translate';
import css from './combo_burst.module.css';

/** Where and when each star shines, the delay as a part of the whole. */
const sparkles = [
  { x: 8, y: 14, delay: 0, size: 7 },
  { x: 98, y: 8, delay: 0.12, size: 5 },
  { x: 148, y: 18, delay: 0.22, size: 8 },
  { x: 28, y: 58, delay: 0.34, size: 4.5 },
  { x: 120, y: 56, delay: 0.46, size: 6 },
  { x: 164, y: 36, delay: 0.16, size: 5 },
  { x: 72, y: 6, delay: 0.55, size: 4 },
];

/** Praise for a row of good moments. It sparkles when the count has grown. */
export function ComboBurst({ count, isMilestone }: { count: number; isMilestone: boolean }) {
  const [shown, setShown] = useState({ count, burst: 0 });
  if (shown.count !== count) setShown({ count, burst: shown.burst + (count > shown.count ? 1 : 0) });
  return (
    <div class={css.badge} key={shown.burst} data-milestone={isMilestone}>
      <strong>PERFECT!</strong>
      <span class={css.count}>
        {count} <small>{translate('hudCombo')}</small>
      </span>
      {sparkles.map(({ x, y, delay, size }) => (
        <i
          key={x}
          class={css.sparkle}
          style={{ '--delay': delay, left: `${x - 12}px`, top: `${y - 14}px`, width: `${2 * size}px` }}
        />
      ))}
    </div>
  );
}
