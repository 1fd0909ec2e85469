import type { ComponentChildren } from 'preact';
import { useRef } from 'preact/hooks';
import { translate } from '../../l10n/translate';
import css from './swipe_to_delete.module.css';

/** Below this a finger may still be about to tap or scroll. */
const slopPx = 10;
const enough = 0.4;

interface Props {
  /** Asks, and answers whether the entry is gone. If not, it springs back. */
  onSwiped: () => Promise<boolean>;
  children: ComponentChildren;
}

/** An entry of a list that can be swiped away to the left. */
export function SwipeToDelete({ onSwiped, children }: Props) {
  const entry = useRef<HTMLDivElement>(null);
  const start = useRef<{ x: number; isSwiping: boolean }>(undefined);

  const moveTo = (shift: string) => {
    if (!entry.current) return; // The page closed before the question was answered.
    const { style, dataset } = entry.current;
    style.translate = shift;
    dataset.isSwiping = String(start.current?.isSwiping ?? false);
  };
  const begin = ({ clientX, isPrimary }: PointerEvent) => {
    if (isPrimary) start.current = { x: clientX, isSwiping: false };
  };
  const move = ({ clientX, pointerId }: PointerEvent) => {
    if (!start.current) return;
    const shift = Math.min(0, clientX - start.current.x);
    if (!start.current.isSwiping) {
      if (shift > -slopPx) return;
      start.current.isSwiping = true;
      entry.current!.setPointerCapture(pointerId); // Else its end would count as a tap on the card.
    }
    moveTo(`${shift}px`);
  };
  const end = async ({ type, clientX }: PointerEvent) => {
    const swipe = start.current;
    start.current = undefined;
    if (!swipe?.isSwiping) return;
    const isEnough = type === 'pointerup' && swipe.x - clientX > enough * entry.current!.clientWidth;
    if (isEnough) moveTo('-115%');
    if (!isEnough || !(await onSwiped())) moveTo('0');
  };
  return (
    <div class={css.room}>
      <span class={css.below} aria-hidden>
        {translate('delete')}
      </span>
      <div
        ref={entry}
        class={css.entry}
        onPointerDown={begin}
        onPointerMove={move}
        onPointerUp={end}
        onPointerCancel={end}
      >
        {children}
      </div>
    </div>
  );
}
