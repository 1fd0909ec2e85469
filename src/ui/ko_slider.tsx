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
  /** At each step of the finger, but not where it only scrolls the page */
  onInput: (value: number) => void;
}

export function KoSlider({ value, min, max, step = 1, label, text = String, onInput }: Props) {
  /** A finger has come down, and the thumb has jumped there. It may be about to scroll the page. */
  const isUndecided = useRef(false);
  const tell = ({ valueAsNumber }: HTMLInputElement) => {
    if (valueAsNumber !== value.peek()) onInput(valueAsNumber);
  };
  const share = max > min ? (value.value - min) / (max - min) : 0;
  return (
    <div class={css.slider} style={{ '--share': Math.min(1, Math.max(0, share)) }}>
      <input
        type="range"
        aria-label={label}
        aria-valuetext={text(value.value)}
        {...{ min, max, step }}
        value={value}
        onPointerDown={({ pointerType }) => (isUndecided.current = pointerType !== 'mouse')}
        onInput={({ currentTarget }) => {
          if (!isUndecided.current) tell(currentTarget);
          isUndecided.current = false;
        }}
        onPointerCancel={({ currentTarget }) => (currentTarget.valueAsNumber = value.peek())}
        onChange={({ currentTarget }) => tell(currentTarget)} // At the end, also of a tap
      />
      <output aria-hidden="true">{text(value.value)}</output>
    </div>
  );
}
