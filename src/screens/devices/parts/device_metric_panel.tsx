import type { BaseDeiviceController } from '../../../devices/base_deivice_controller';
import { batteryStr, getBottomStringByDeviceState, isOnItsWay } from '../../../devices/device_texts';
import { translate } from '../../../l10n/translate';
import { KoLoadingView } from '../../../ui/ko_loading_view';
import { Battery2View } from './battery2_view';
import { DeviceGlassPanel } from './device_glass_panel';
import { Figure } from './figure';
import css from './device_metric_panel.module.css';

interface DeviceMetricItem {
  label: string;
  value: string;
  unit?: string;
}

interface Props {
  device: BaseDeiviceController;
  /** Percent; 254 and 255 while charging, -1 when unknown */
  battery: number;
  /** The one figure that this device is about */
  primary: DeviceMetricItem;
  secondary: readonly DeviceMetricItem[];
}

/** What a device says of itself and of the workout, on frosted glass */
export function DeviceMetricPanel({ device, battery, primary, secondary }: Props) {
  const deviceState = device.deviceState.value;
  const isConnected = deviceState === 'SERVICE_DISCOVERED';
  return (
    <DeviceGlassPanel blurSigma={22} fillOpacity={0.72} insets={[32, 32]}>
      <div class={css.head}>
        <span class={css.status} role="status" data-connected={isConnected}>
          {getBottomStringByDeviceState(deviceState)}
        </span>
        {isOnItsWay(deviceState) && (
          <span class={css.loading}>
            <KoLoadingView size={40} />
          </span>
        )}
        {isConnected && (
          <span class={css.battery}>
            <Battery2View battery={battery} />
            {batteryStr(battery)}
          </span>
        )}
      </div>
      <div class={css.primary}>
        <Figure value={primary.value} unit={primary.unit} size={112} unitSize={34} />
        <p>{primary.label}</p>
        {!isConnected && <p class={css.hint}>{translate('liveDataAfterConnecting')}</p>}
      </div>
      <div class={css.secondary}>
        {secondary.map(({ label, value, unit }) => (
          <div key={label}>
            <Figure value={value} unit={unit} size={40} unitSize={22} />
            <p>{label}</p>
          </div>
        ))}
      </div>
    </DeviceGlassPanel>
  );
}
