import type { CSSProperties } from 'preact';
import { useEffect, useRef } from 'preact/hooks';

export interface TabListProps {
  titles: readonly string[];
  index: number;
  onTab: (index: number) => void;
}

/** What all rows of tabs do. Whoever shows them decides what a tap changes. */
export function TabList({ titles, index, onTab, ...look }: TabListProps & { class?: string; style?: CSSProperties }) {
  const row = useRef<HTMLDivElement>(null);
  const tabAt = (position: number) => row.current!.children[position] as HTMLElement | undefined;
  useEffect(() => {
    const tab = tabAt(index);
    // Not `scrollIntoView`, which moves the whole page to the row.
    if (tab) row.current!.scrollLeft = tab.offsetLeft - (row.current!.clientWidth - tab.offsetWidth) / 2;
  }, [index]);

  const move = (event: KeyboardEvent) => {
    const step = { ArrowRight: 1, ArrowLeft: -1 }[event.key];
    if (!step) return;
    event.preventDefault();
    const next = (index + step + titles.length) % titles.length;
    tabAt(next)!.focus();
    onTab(next);
  };

  return (
    <div ref={row} {...look} role="tablist" tabIndex={-1} onKeyDown={move}>
      {titles.map((title, position) => (
        <button
          key={title}
          type="button"
          role="tab"
          aria-selected={position === index}
          tabIndex={position === index ? 0 : -1}
          onClick={() => onTab(position)}
        >
          {title}
        </button>
      ))}
    </div>
  );
}
