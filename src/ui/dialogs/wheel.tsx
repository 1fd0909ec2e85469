import type { Signal } from '@preact/signals';
import type { TargetedKeyboardEvent } from 'preact';
import { useId, useLayoutEffect, useRef } from 'preact/hooks';
import { clamp } from '../../platform/numbers';
import { dp } from '../dp';
import css from './wheel.module.css';

const itemHeight = 50; // Real pixels, as in the style file.
const settledMs = 1500;

interface Props {
  label: string;
  items: readonly string[];
  /** The item in the middle. Set it before the wheel is shown, and read it at any time. */
  index: Signal<number>;
  /** Design pixels, for several wheels side by side. Alone, it is as wide as its sheet. */
  width?: number;
}

/** A list that is turned until the wanted item stands in the middle. */
export function Wheel({ label, items, index, width }: Props) {
  const list = useRef<HTMLDivElement>(null);
  /** The item that was tapped a moment ago. It counts before the wheel has turned there: people confirm at once. */
  const goal = useRef<number>(undefined);
  const id = useId();
  const turnTo = (item: number, behavior: ScrollBehavior = 'instant') =>
    list.current!.scrollTo({ top: item * itemHeight, behavior });
  useLayoutEffect(() => turnTo(index.value), []);
  const letGo = () => {
    goal.current = undefined;
  };
  const read = () => {
    if (goal.current !== undefined) return;
    const middle = Math.round(list.current!.scrollTop / itemHeight);
    index.value = clamp(middle, 0, items.length - 1);
  };
  const rest = () => {
    const item = goal.current;
    // Where a turn before was still settling, the wheel has gone back there.
    if (item !== undefined && Math.abs(list.current!.scrollTop - item * itemHeight) > 1) turnTo(item, 'smooth');
    else read();
  };

  const step = (event: TargetedKeyboardEvent<HTMLElement>) => {
    const steps = { ArrowUp: -1, ArrowDown: 1, PageUp: -5, PageDown: 5, Home: -items.length, End: items.length };
    const by = steps[event.key as keyof typeof steps];
    if (!by) return;
    event.preventDefault();
    letGo();
    index.value = clamp(index.value + by, 0, items.length - 1); // At once: the next key may come before the turn.
    turnTo(index.value);
  };

  return (
    <div class={css.wheel} style={{ width: width === undefined ? '100%' : dp(width) }}>
      {width === undefined && <div class={css.band} />}
      <div
        ref={list}
        class={css.items}
        role="listbox"
        tabIndex={0}
        aria-label={label}
        aria-activedescendant={`${id}-${index.value}`}
        onKeyDown={step}
        onClick={({ currentTarget, target }) => {
          const item = [...currentTarget.children].indexOf(target as Element);
          if (item < 0) return;
          index.value = goal.current = item;
          turnTo(item, 'smooth');
          setTimeout(() => goal.current === item && letGo(), settledMs);
        }}
        onPointerDown={letGo}
        onWheel={letGo}
        onScroll={read}
        onScrollEnd={rest}
      >
        {items.map((item, position) => (
          <div
            key={position}
            id={`${id}-${position}`}
            role="option"
            aria-selected={position === index.value}
            tabIndex={-1}
          >
            {item}
          </div>
        ))}
      </div>
    </div>
  );
}
