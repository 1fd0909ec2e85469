import { DeviceView } from '../../screens/devices/device_view';
import { deviceController } from './device_controller';

export const DeviceTab = () => <DeviceView devices={deviceController} />;
