import type { RefObject } from 'preact';
import { useLayoutEffect } from 'preact/hooks';
import { useSize } from '../../shared/use_size';

const smallestPx = 9;

/** Takes letters as large as possible, so that the only child of the room fits into it; its lengths are in em. */
export function useFittingLetters(text: unknown, largestPx: number): RefObject<HTMLDivElement | null> {
  const [room, size] = useSize();
  useLayoutEffect(() => {
    if (!size) return;
    const content = room.current!.firstElementChild as HTMLElement;
    for (let px = largestPx; px >= smallestPx; px--) {
      content.style.fontSize = `${px}px`;
      if (content.scrollHeight <= size.height) return;
    }
  }, [text, size]);
  return room;
}
