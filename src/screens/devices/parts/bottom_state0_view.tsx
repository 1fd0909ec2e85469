import type { BaseDeiviceController } from '../../../devices/base_deivice_controller';
import type { BottomWorkState } from '../../../devices/workout';
import { translate } from '../../../l10n/translate';
import { DeviceBottomBar, PaleButton } from './device_bottom_bar';

interface Props {
  device: BaseDeiviceController;
  workState: BottomWorkState;
  onWorkStateChange: (wanted: BottomWorkState) => void;
  showPause?: boolean;
}

/** The bar of devices that are started, paused and ended on their page */
export const BottomState0View = ({ device, workState, onWorkStateChange, showPause = true }: Props) => (
  <DeviceBottomBar device={device}>
    {workState === 'STOP' ? (
      <button type="button" onClick={() => onWorkStateChange('ON')}>
        {translate('start')}
      </button>
    ) : (
      <>
        {showPause && (
          <button type="button" onClick={() => onWorkStateChange(workState === 'PAUSE' ? 'ON' : 'PAUSE')}>
            {translate(workState === 'PAUSE' ? 'start' : 'pause')}
          </button>
        )}
        <PaleButton onClick={() => onWorkStateChange('STOP')}>{translate('end')}</PaleButton>
      </>
    )}
  </DeviceBottomBar>
);
