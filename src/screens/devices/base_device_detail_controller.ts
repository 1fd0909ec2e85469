import { computed, signal } from '@preact/signals';
import type { BaseDeiviceController } from '../../devices/base_deivice_controller';
import { nameOf } from '../../devices/device_texts';
import type { DevicesService } from '../../devices/devices_service';
import type { DevicesStore } from '../../devices/devices_store';
import type { Route } from '../../platform/navigator';
import type { TrackStore } from '../../stores/track_store';

declare module '../../platform/navigator' {
  interface RouteMap {
    /** The backend's number of a bound device */
    '/base_device_detail': { in: number };
  }
}

/** Who wants to know which device's page is open: the voice assistant answers to it. */
export interface DeviceDetailListener {
  setDeviceDetailActive(isActive: boolean, device?: { deviceName: string; deviceCategory: string }): void;
}

/** The frame in which each device's own page is shown */
export class BaseDeviceDetailController {
  /** None while the list of devices is still to be loaded */
  readonly device = signal<BaseDeiviceController | undefined>(undefined);
  readonly title = computed(() => {
    const row = this.device.value?.deviceModel.value;
    return row && nameOf(row);
  });
  #pageVisible = false;
  #unfollow = () => {};

  constructor(
    private readonly route: Route<'/base_device_detail'>,
    private readonly store: Pick<DevicesStore, 'boundAs' | 'updateDeviceListByNet' | 'currentDeviceCategory'>,
    private readonly service: Pick<DevicesService, 'putController'>,
    private readonly track: Pick<TrackStore, 'trackEvent'>,
    private readonly voice: DeviceDetailListener,
  ) {}

  async onInit() {
    const id = this.route.arguments;
    if (!this.store.boundAs(id)) await this.store.updateDeviceListByNet();
    const row = this.store.boundAs(id)?.peek();
    if (!row) return this.route.close(); // Unbound meanwhile, perhaps on another phone.

    this.store.currentDeviceCategory = row.deviceCategory;
    this.device.value = this.service.putController(row);
    this.track.trackEvent('设备训练页面');
    this.track.trackEvent(`设备训练页面_${row.deviceCategory}`);
    this.onPageVisible();
    this.device.value.resyncFromDevice();
    // Once covered, the page doesn't count as open again before it is opened anew.
    this.#unfollow = this.route.isCovered.subscribe((isCovered) => {
      if (isCovered) this.onPageHidden();
    });
  }

  onClose() {
    this.#unfollow();
    this.onPageHidden();
  }

  onPageVisible() {
    const row = this.device.value?.deviceModel.peek();
    if (this.#pageVisible || !row) return;
    this.#pageVisible = true;
    const { deviceName, deviceCategory, localDeviceState } = row;
    this.voice.setDeviceDetailActive(true, { deviceName: deviceName || localDeviceState.localName, deviceCategory });
  }

  onPageHidden() {
    if (!this.#pageVisible) return;
    this.#pageVisible = false;
    this.voice.setDeviceDetailActive(false);
  }
}
