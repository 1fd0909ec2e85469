import type { Signal } from '@preact/signals';
import css from './ko_slider.module.css';

interface Props {
  /** Follows the finger. */
  value: Signal<number>;
  min: number;
  max: number;
  step?: number;
  label: string;
  /** The value in words, shown above the thumb while it is moved. */
  text?: (value: number) => string;
  /** The finger has let go. */
  onSettled?: (value: number) => void;
}

export function KoSlider({ value, min, max, step = 1, label, text = String, onSettled }: Props) {
  const share = max > min ? (value.value - min) / (max - min) : 0;
  return (
    <div class={css.slider} style={{ '--share': Math.min(1, Math.max(0, share)) }}>
      <input
        type="range"
        aria-label={label}
        aria-valuetext={text(value.value)}
        {...{ min, max, step }}
        value={value}
        onInput={(event) => (value.value = event.currentTarget.valueAsNumber)}
        onChange={(event) => onSettled?.(event.currentTarget.valueAsNumber)}
      />
      <output aria-hidden="true">{text(value.value)}</output>
    </div>
  );
}
