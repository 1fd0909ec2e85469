import { isCharging } from '../../../devices/device_texts';
import css from './battery2_view.module.css';

interface Props {
  /** Percent; 254 and 255 while charging. Without a reading, below 0, nothing is shown. */
  battery: number;
}

export function Battery2View({ battery }: Props) {
  if (battery < 0) return null;
  if (isCharging(battery)) return <img class={css.charging} src="/assets/img/icon_recharge.png" alt="" />;
  return (
    <span class={css.outline}>
      <span class={css.fill} style={{ width: `${Math.min(100, battery)}%` }} />
    </span>
  );
}

/** The older one, with its percentage */
export function BatteryView({ battery }: Props) {
  if (battery < 0 || isCharging(battery)) return <Battery2View battery={battery} />;
  return (
    <span class={css.reading}>
      <Battery2View battery={battery} />
      <span class={css.terminal} />
      {battery}%
    </span>
  );
}
