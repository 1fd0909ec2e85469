import { signal, useSignal } from '@preact/signals';
import { useRef } from 'preact/hooks';
import { translate } from '../l10n/translate';
import { TintedIcon } from './tinted_icon';
import css from './floating_ai_button.module.css';

const home = { x: 0, y: 0 };
/** How far it was dragged from where it belongs, in real pixels. */
const offset = signal(home);
const tapSlop = 6;

/** Floats above every page and opens the AI customer service. `open` resolves when that page has closed. */
export function FloatingAIButton({ open }: { open: () => Promise<unknown> }) {
  const isDragged = useSignal(false);
  const isOpen = useSignal(false);
  const start = useRef<{ x: number; y: number } | undefined>(undefined);

  const drag = (event: PointerEvent) => {
    if (!start.current) return;
    const x = event.clientX - start.current.x;
    const y = event.clientY - start.current.y;
    if (!isDragged.value && Math.hypot(x - offset.value.x, y - offset.value.y) < tapSlop) return;
    isDragged.value = true;
    offset.value = { x, y };
  };
  const drop = () => {
    start.current = undefined;
    setTimeout(() => (isDragged.value = false)); // Only after the click that ends a drag.
  };
  const tap = async () => {
    if (isDragged.value) return;
    isOpen.value = true;
    await open();
    isOpen.value = false;
  };

  if (isOpen.value) return null; // It would lie on the page that it has opened.
  return (
    <button
      type="button"
      class={`${css.button} ${isDragged.value ? css.away : ''}`}
      style={{ translate: `${offset.value.x}px ${offset.value.y}px` }}
      onPointerDown={(event) => {
        event.currentTarget.setPointerCapture(event.pointerId);
        start.current = { x: event.clientX - offset.value.x, y: event.clientY - offset.value.y };
      }}
      onPointerMove={drag}
      onPointerUp={drop}
      onPointerCancel={drop}
      onClick={tap}
    >
      <TintedIcon name="ui_person" size={40} />
      {translate('aiCustomerService')}
    </button>
  );
}

/** Puts the button back where it belongs: every new phase of the app begins with that. */
FloatingAIButton.setVisible = () => {
  offset.value = home;
};
