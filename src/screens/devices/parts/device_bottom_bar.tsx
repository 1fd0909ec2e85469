import type { ComponentChildren } from 'preact';
import type { BaseDeiviceController } from '../../../devices/base_deivice_controller';
import { getBottomStringByDeviceState, isOnItsWay } from '../../../devices/device_texts';
import { translate } from '../../../l10n/translate';
import css from './device_bottom_bar.module.css';

interface Props {
  device: BaseDeiviceController;
  /** Up to two buttons, or a text that can't be tapped */
  children: ComponentChildren;
}

/** Pale when it is alone in the bar: for what ends something or has to do with the connection */
export const PaleButton = ({ busy, onClick, children }: { busy?: boolean; onClick: () => void; children: string }) => (
  <button type="button" class={css.pale} aria-busy={busy} onClick={onClick}>
    {children}
  </button>
);

/** The bar below every device page. As long as the device isn't connected, it connects. */
export function DeviceBottomBar({ device, children }: Props) {
  const deviceState = device.deviceState.value;
  const isScanning = device.isScanning.value;
  return (
    <footer class={css.bar}>
      {deviceState === 'SERVICE_DISCOVERED' ? (
        children
      ) : (
        <PaleButton busy={isScanning || isOnItsWay(deviceState)} onClick={device.link}>
          {isScanning ? translate('connecting') : getBottomStringByDeviceState(deviceState)}
        </PaleButton>
      )}
    </footer>
  );
}
