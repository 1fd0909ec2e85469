import { factsOf } from '../../devices/catalogue';
import type { DevicesStore } from '../../devices/devices_store';
import type { NomalDevicesStore } from '../../devices/nomal_devices_store';
import type { Navigator, Route } from '../../platform/navigator';
import type { TrackStore } from '../../stores/track_store';
import { unbindAndLeave } from './device_questions';

interface Needs {
  store: Pick<DevicesStore, 'currentDeviceCategory'>;
  nomal: Pick<NomalDevicesStore, 'deviceList' | 'unBindDevice'>;
  track: Pick<TrackStore, 'trackEvent'>;
  navigator: Navigator;
}

/** A piece of equipment without electronics */
export class NomalDeviceController {
  readonly device;

  constructor(
    private readonly route: Route<'/nomal_device'>,
    private readonly needs: Needs,
  ) {
    this.device = route.arguments.data;
  }

  onInit() {
    const { store, track } = this.needs;
    const { deviceCategory } = this.device;
    store.currentDeviceCategory = deviceCategory;
    track.trackEvent('设备训练页面');
    track.trackEvent(`设备训练页面_${deviceCategory}`);
  }

  /** Under which its courses are found */
  get deviceCategory() {
    const { deviceCategory } = this.device;
    return factsOf(deviceCategory).coursesOf ?? deviceCategory;
  }

  unbind = () => {
    const { navigator, nomal } = this.needs;
    const { deviceCategory } = this.device;
    return unbindAndLeave(navigator, this.route, {
      unbind: () => nomal.unBindDevice(deviceCategory),
      isBound: () => nomal.deviceList.peek().some((one) => one.deviceCategory === deviceCategory && one.isBind),
    });
  };
}
