import type { ReadonlySignal } from '@preact/signals';
import { useRef } from 'preact/hooks';
import css from './ko_slider.module.css';

interface Props {
  value: ReadonlySignal<number>;
  min: number;
  max: number;
  step?: number;
  label: string;
  /** The value in words, shown above the thumb while it is moved. */
  text?: (value: number) => string;
  /** At each step of the finger */
  onInput: (value: number) => void;
}

export function KoSlider({ value, min, max, step = 1, label, text = String, onInput }: Props) {
  const before = useRef(0);
  const share = max > min ? (value.value - min) / (max - min) : 0;
  return (
    <div class={css.slider} style={{ '--share': Math.min(1, Math.max(0, share)) }}>
      <input
        type="range"
        aria-label={label}
        aria-valuetext={text(value.value)}
        {...{ min, max, step }}
        value={value}
        onPointerDown={() => (before.current = value.peek())}
        onInput={(event) => onInput(event.currentTarget.valueAsNumber)}
        onPointerCancel={() => onInput(before.current)} // The thumb has jumped to a finger that scrolls the page.
      />
      <output aria-hidden="true">{text(value.value)}</output>
    </div>
  );
}
