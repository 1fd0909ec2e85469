import { useSignal } from '@preact/signals';
import type { ComponentChildren } from 'preact';
import { useEffect, useRef } from 'preact/hooks';
import { translate } from '../l10n/translate';
import { ProgressRing } from './progress_ring';
import { useKeptScroll } from './use_kept_scroll';
import css from './pull_to_refresh.module.css';

const enoughPx = 64;
const furthestPx = 96;

interface Props {
  /** The sign turns until it has ended. */
  refresh: () => Promise<unknown>;
  /** False while a list gives way to the loading figure. */
  isShown?: boolean;
  children: ComponentChildren;
}

/** Scrolls what it holds, and loads it anew when that is pulled down at its top. */
export function PullToRefresh({ refresh, isShown = true, children }: Props) {
  const list = useRef<HTMLDivElement>(null);
  useKeptScroll(list, isShown);
  const latest = useRef(refresh);
  latest.current = refresh;
  const pulled = useSignal(0);
  const isRefreshing = useSignal(false);

  useEffect(() => {
    const life = new AbortController();
    let start: Touch | undefined;

    const begin = ({ touches }: TouchEvent) => {
      const isAtTop = list.current!.scrollTop <= 0;
      start = isAtTop && touches.length === 1 && !isRefreshing.value ? touches[0] : undefined;
    };
    const move = (event: TouchEvent) => {
      if (!start) return;
      const across = Math.abs(event.touches[0]!.clientX - start.clientX);
      const down = event.touches[0]!.clientY - start.clientY;
      if (pulled.value === 0 && down <= across) return void (start = undefined); // Scrolls, here or in a row inside.
      if (event.cancelable) event.preventDefault();
      pulled.value = Math.min(furthestPx, Math.max(0, down / 2));
    };
    const end = async ({ type }: TouchEvent) => {
      const isEnough = type === 'touchend' && pulled.value >= enoughPx;
      start = undefined;
      pulled.value = 0;
      if (!isEnough) return;
      isRefreshing.value = true;
      try {
        await latest.current();
      } finally {
        isRefreshing.value = false;
      }
    };

    const { signal } = life;
    list.current!.addEventListener('touchstart', begin, { signal, passive: true });
    list.current!.addEventListener('touchmove', move, { signal, passive: false });
    list.current!.addEventListener('touchend', end, { signal });
    list.current!.addEventListener('touchcancel', end, { signal });
    return () => life.abort();
  }, []);

  const state = isRefreshing.value ? 'refreshing' : pulled.value > 0 ? 'pulled' : 'away';
  return (
    <div class={css.room}>
      <div ref={list} class={css.list}>
        {children}
      </div>
      <div
        class={css.sign}
        data-state={state}
        style={{ '--pulled': `${isRefreshing.value ? enoughPx : pulled.value}px` }}
        role="status"
        aria-label={state === 'refreshing' ? translate('loading') : undefined}
      >
        <ProgressRing
          progress={isRefreshing.value ? 0.7 : (pulled.value / enoughPx) * 0.7}
          strokeWidth="2.5px"
          backgroundColor="none"
          progressColor="var(--primary)"
        />
      </div>
    </div>
  );
}
