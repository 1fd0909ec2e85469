import { isCharging } from '../../../devices/device_texts';
import css from './battery2_view.module.css';

/** Without a reading nothing is shown. */
export function Battery2View({ battery }: { battery: number }) {
  if (battery < 0) return null;
  if (isCharging(battery)) return <img class={css.charging} src="/assets/img/icon_recharge.png" alt="" />;
  return (
    <span class={css.outline}>
      <span class={css.fill} style={{ width: `${Math.min(100, battery)}%` }} />
    </span>
  );
}
