import { DeviceController } from '../../screens/devices/device_controller';
import { aiLink, devicesService, devicesStore, nomalDevicesStore } from '../device_services';
import { services } from '../services';

/** For the whole run: the tab goes when the connection does, and what was chosen there stays. */
export const deviceController = new DeviceController({
  store: devicesStore,
  nomal: nomalDevicesStore,
  service: devicesService,
  storage: services.storage,
  navigator: services.navigator,
  canWeigh: aiLink !== undefined,
});
