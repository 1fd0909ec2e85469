import type { DevicePageSurroundings } from '../../screens/devices/parts/surroundings';
import { bleManager, courseNet, musicStore, soundStore } from '../device_services';
import { services } from '../services';

/** For the parts that all device pages share */
export const deviceSurroundings: Omit<DevicePageSurroundings, 'page'> = {
  manager: bleManager,
  music: musicStore,
  sounds: soundStore,
  courses: courseNet,
  track: services.track,
};
