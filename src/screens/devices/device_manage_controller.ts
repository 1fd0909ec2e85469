import { signal } from '@preact/signals';
import type { DeviceModel } from '../../backend/device_model';
import type { DeviceNet, OTAData } from '../../backend/device_net';
import type { DevicesStore } from '../../devices/devices_store';
import type { NomalDevicesStore } from '../../devices/nomal_devices_store';
import type { Navigator } from '../../platform/navigator';
import type { DeviceController } from './device_controller';
import { askToUnbind, renameDevice } from './device_questions';

declare module '../../platform/navigator' {
  interface RouteMap {
    '/device_manage': object;
  }
}

interface Needs {
  devices: Pick<DeviceController, 'boundBle'>;
  store: Pick<DevicesStore, 'updateDeviceName' | 'unBindDevice'>;
  nomal: Pick<NomalDevicesStore, 'unBindDevice'>;
  net: Pick<DeviceNet, 'queryDeviceOTA'>;
  navigator: Navigator;
}

/** Changes what the person has bound, and knows for which devices there is newer firmware. */
export class DeviceManageController {
  readonly otaByDeviceId = signal<ReadonlyMap<number, OTAData>>(new Map());
  /** Categories of the devices that are being unbound: no second request is sent for them. */
  readonly leaving = signal<ReadonlySet<string>>(new Set());

  constructor(private readonly needs: Needs) {}

  /** Devices that are bound later get no offer before the page opens again. */
  onInit() {
    for (const device of this.needs.devices.boundBle.peek()) void this.#queryOffer(device);
  }

  rename = (device: DeviceModel) => renameDevice(this.needs.navigator, this.needs.store, device);

  unbind = ({ id, deviceCategory }: DeviceModel) =>
    this.#unbind(deviceCategory, () => this.needs.store.unBindDevice({ id, deviceCategory }));

  unbindNomal = (deviceCategory: string) =>
    this.#unbind(deviceCategory, () => this.needs.nomal.unBindDevice(deviceCategory));

  async #unbind(category: string, send: () => Promise<void>) {
    if (!(await askToUnbind(this.needs.navigator))) return;
    this.leaving.value = new Set(this.leaving.peek()).add(category);
    await send();
    this.leaving.value = new Set([...this.leaving.peek()].filter((one) => one !== category));
  }

  async #queryOffer({ id, deviceCategory, productType }: DeviceModel) {
    const reply = await this.needs.net.queryDeviceOTA(deviceCategory, productType ?? '');
    if (reply.ok && reply.data) this.otaByDeviceId.value = new Map(this.otaByDeviceId.peek()).set(id, reply.data);
  }
}
