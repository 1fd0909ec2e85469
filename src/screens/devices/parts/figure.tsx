import type { ReadonlySignal } from '@preact/signals';
import { dp } from '../../../ui/dp';
import css from './figure.module.css';

interface Props {
  value: string | ReadonlySignal<string>;
  unit?: string;
  /** Design pixels, as long as there is room */
  size: number;
  unitSize: number;
}

/** Chinese letters are about as wide as two figures. */
const widthOf = (text: string) => [...text].reduce((sum, letter) => sum + (letter > '\u2e80' ? 1.7 : 1), 0);

/** A number and its unit. Where they don't fit, both get smaller. */
export function Figure({ value, unit = '', size, unitSize }: Props) {
  const number = typeof value === 'string' ? value : value.value;
  const share = unitSize / size;
  const letters = widthOf(number) + (unit ? widthOf(unit) * share + 0.3 : 0);
  return (
    <div class={css.room} style={{ '--size': dp(size) }}>
      <div class={css.figure} style={{ '--unit-size': `${share}em`, '--letters': letters }}>
        <b>{number}</b> {unit && <span>{unit}</span>}
      </div>
    </div>
  );
}
