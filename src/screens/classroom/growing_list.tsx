import { useSignal } from '@preact/signals';
import type { ComponentChildren } from 'preact';
import { useLayoutEffect, useMemo, useRef } from 'preact/hooks';
import { dp } from '../../ui/dp';
import css from './growing_list.module.css';

interface Props<T> {
  of: readonly T[];
  /** About what a row takes, with the gap below it, in design pixels */
  rowHeight: number;
  children: (entry: T) => ComponentChildren;
}

const first = 12;
const step = 8;

/** Draws a long list as far as it has been scrolled: hundreds of cards at once would hold up the page. */
export function GrowingList<T>({ of: entries, rowHeight, children }: Props<T>) {
  const drawn = useSignal(first);
  const rest = useRef<HTMLLIElement>(null);
  const rows = useMemo(() => entries.map(children), [entries]); // The same rows again are not drawn again.
  const left = Math.max(0, entries.length - drawn.value);

  useLayoutEffect(() => {
    if (left === 0) return undefined;
    const options = { scrollMargin: '150%' } as IntersectionObserverInit;
    const watcher = new IntersectionObserver((changes) => {
      // A busy phone tells several changes at once.
      if (changes.at(-1)!.isIntersecting) drawn.value += Math.max(step, Math.round(drawn.value / 2)); // Or the end of a year is far.
    }, options);
    watcher.observe(rest.current!);
    return () => watcher.disconnect();
  }, [left]);

  return (
    <ul class={css.list}>
      {rows.slice(0, drawn.value)}
      {left > 0 && <li ref={rest} style={{ height: dp(left * rowHeight) }} />}
    </ul>
  );
}
