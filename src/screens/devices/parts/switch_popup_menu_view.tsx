import { useSignal } from '@preact/signals';
import type { ComponentChildren } from 'preact';
import css from './switch_popup_menu_view.module.css';

interface Props {
  /** The face from which the menu opens */
  children: ComponentChildren;
  items: readonly string[];
  /** The one that holds now */
  index: number;
  enabled: boolean;
  onSelected: (index: number) => void;
  /** From a button in a page's corner; tiles have more room above. */
  opensDown?: boolean;
}

/** It opens upwards, and its face may stand at the top edge. */
const bringIntoView = (menu: HTMLElement | null) => menu?.scrollIntoView({ block: 'nearest' });

/** A tile that opens a menu */
export function SwitchPopupMenuView({ children, items, index, enabled, onSelected, opensDown }: Props) {
  const isOpen = useSignal(false);
  const close = () => (isOpen.value = false);
  const select = (chosen: number) => {
    close();
    onSelected(chosen);
  };
  return (
    <div class={css.view} onKeyDown={({ key }) => key === 'Escape' && close()}>
      <button
        type="button"
        class={css.face}
        disabled={!enabled}
        aria-haspopup="menu"
        aria-expanded={isOpen}
        onClick={() => (isOpen.value = true)}
      >
        {children}
      </button>
      {isOpen.value && enabled && (
        <>
          <button type="button" class={css.outside} aria-hidden tabIndex={-1} onClick={close} />
          <div class={`${css.menu} ${opensDown ? css.down : ''}`} role="menu" ref={bringIntoView}>
            {items.map((item, place) => (
              <button
                key={place}
                type="button"
                role="menuitemradio"
                aria-checked={place === index}
                onClick={() => select(items.indexOf(item))} // Of two with the same text, either chooses the first.
              >
                {item}
              </button>
            ))}
          </div>
        </>
      )}
    </div>
  );
}
