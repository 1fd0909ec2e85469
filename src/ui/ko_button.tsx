import type { ReadonlySignal } from '@preact/signals';
import type { ButtonHTMLAttributes, TargetedMouseEvent } from 'preact';
import { dp } from './dp';
import css from './ko_button.module.css';

interface Props extends Omit<ButtonHTMLAttributes, 'style'> {
  /** Design pixels. Without a width it is as wide as there is room. */
  height: number;
  radius: number;
  width?: number;
  /** Shows that work is going on and takes no further taps, but keeps the focus. */
  busy?: ReadonlySignal<boolean>;
}

const button =
  (look: string | undefined) =>
  ({ height, radius, width, busy, onClick, children, ...attributes }: Props) => {
    const click = (event: TargetedMouseEvent<HTMLButtonElement>) => {
      if (busy?.value) event.preventDefault(); // Or it would send its form again.
      else onClick?.(event);
    };
    return (
      <button
        type="button"
        {...attributes}
        class={`${css.button} ${look} ${attributes.class ?? ''}`}
        style={{ height: dp(height), width: width === undefined ? '100%' : dp(width), borderRadius: dp(radius) }}
        aria-busy={busy}
        onClick={click}
      >
        <span>{children}</span>
      </button>
    );
  };

/** The filled button of forms and pickers, and the one beside it that matters less. */
export const KButton = { nomal: button(css.nomal), outlined: button(css.outlined) };
