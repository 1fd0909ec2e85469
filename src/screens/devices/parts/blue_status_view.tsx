import type { ReadonlySignal } from '@preact/signals';
import type { BlueDeviceState } from '../../../backend/device_model';
import { getBottomStringByDeviceState, isOnItsWay } from '../../../devices/device_texts';
import { KoLoadingView } from '../../../ui/ko_loading_view';
import { BatteryView } from './battery2_view';
import { CardContainerView } from './card_container_view';
import css from './blue_status_view.module.css';

interface Props {
  deviceState: BlueDeviceState;
  battery: number;
  title: string | ReadonlySignal<string>;
  subtitle: string | ReadonlySignal<string>;
}

/** Connection, clock and battery in one row */
export const BlueStatusView = ({ deviceState, battery, title, subtitle }: Props) => (
  <div class={css.view}>
    <CardContainerView height={200}>
      <span class={css.side}>{getBottomStringByDeviceState(deviceState)}</span>
      <div class={css.middle}>
        <b>{title}</b>
        <small>{subtitle}</small>
      </div>
      <div class={css.side}>
        {isOnItsWay(deviceState) && <KoLoadingView size={60} />}
        {deviceState === 'SERVICE_DISCOVERED' && <BatteryView battery={battery} />}
      </div>
    </CardContainerView>
  </div>
);
