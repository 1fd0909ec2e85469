import type { BaseDeiviceController } from '../../../devices/base_deivice_controller';
import { getBottomStringByDeviceState } from '../../../devices/device_texts';
import type { BottomWorkState } from '../../../devices/workout';
import { translate } from '../../../l10n/translate';
import css from './bottom_state0_view.module.css';

interface Props {
  device: BaseDeiviceController;
  workState: BottomWorkState;
  onWorkStateChange: (wanted: BottomWorkState) => void;
  showPause?: boolean;
}

/** The bar below a device page: connects, then starts, pauses and ends. */
export function BottomState0View({ device, workState, onWorkStateChange, showPause = true }: Props) {
  const deviceState = device.deviceState.value;
  if (deviceState !== 'SERVICE_DISCOVERED') {
    return (
      <footer class={css.bar}>
        <button type="button" onClick={device.link}>
          {device.isScanning.value ? translate('connecting') : getBottomStringByDeviceState(deviceState)}
        </button>
      </footer>
    );
  }
  if (workState === 'STOP') {
    return (
      <footer class={css.bar}>
        <button type="button" onClick={() => onWorkStateChange('ON')}>
          {translate('start')}
        </button>
      </footer>
    );
  }
  return (
    <footer class={css.bar}>
      {showPause && (
        <button type="button" onClick={() => onWorkStateChange(workState === 'PAUSE' ? 'ON' : 'PAUSE')}>
          {translate(workState === 'PAUSE' ? 'start' : 'pause')}
        </button>
      )}
      <button type="button" onClick={() => onWorkStateChange('STOP')}>
        {translate('end')}
      </button>
    </footer>
  );
}
