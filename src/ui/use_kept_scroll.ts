import type { RefObject } from 'preact';
import { useLayoutEffect, useRef } from 'preact/hooks';

/** A list that gives way to the loading figure, as when people come back from an entry, stands afterwards where it stood. */
export function useKeptScroll(list: RefObject<HTMLElement | null>, isShown: boolean) {
  const top = useRef(0);
  useLayoutEffect(() => {
    if (!isShown) return undefined;
    const element = list.current!;
    element.scrollTop = top.current;
    const remember = () => void (top.current = element.scrollTop);
    element.addEventListener('scroll', remember, { passive: true });
    return () => element.removeEventListener('scroll', remember);
  }, [isShown]);
}
