import type { ComponentChildren } from 'preact';
import { useContext, useEffect } from 'preact/hooks';
import type { BaseDeiviceController } from '../../../devices/base_deivice_controller';
import { Surroundings } from '../../../ui/surroundings';
import { BlueConnectGuard } from './blue_connect_guard';
import { DevicePageSurroundings } from './surroundings';

/** Around every device page: tells of a lost connection, and takes it up again when Bluetooth is back. */
export function BlueConnectView({ device, children }: { device: BaseDeiviceController; children: ComponentChildren }) {
  const { navigator } = useContext(Surroundings);
  const { manager, page } = useContext(DevicePageSurroundings);
  useEffect(() => {
    const guard = new BlueConnectGuard(device, manager, navigator, page);
    guard.onInit();
    return () => guard.onClose();
  }, [device]);
  return <>{children}</>;
}
