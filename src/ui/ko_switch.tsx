import type { ReadonlySignal } from '@preact/signals';
import css from './ko_switch.module.css';

interface Props {
  isOn: ReadonlySignal<boolean>;
  /** What it switches, for screen readers. */
  label: string;
  /** Asked for the other position. The switch moves when `isOn` does. Without it, it only shows. */
  onChange?: (isOn: boolean) => void;
  /** Its size, of 52 × 32 real pixels. */
  scale?: number;
}

export const KoSwitch = ({ isOn, label, onChange, scale = 0.75 }: Props) => (
  <button
    type="button"
    class={css.switch}
    role="switch"
    aria-checked={isOn}
    aria-label={label}
    inert={!onChange}
    style={{ '--scale': scale }}
    onClick={() => onChange?.(!isOn.value)}
  />
);
