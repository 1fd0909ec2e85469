import { signal } from '@preact/signals';
import type { DeviceModel } from '../../backend/device_model';
import type { DevicesStore } from '../../devices/devices_store';
import { OneAtATime } from '../shared/one_at_a_time';

declare module '../../platform/navigator' {
  interface RouteMap {
    '/my_device': object;
  }
}

export class MyDeviceController {
  readonly expandedIds = signal<readonly number[]>([]);
  readonly state;
  readonly load;
  readonly #unbinding = new OneAtATime();

  constructor(private readonly store: Pick<DevicesStore, 'state' | 'updateDeviceListByNet' | 'unBindDevice'>) {
    this.state = store.state;
    this.load = () => store.updateDeviceListByNet();
  }

  showInfo(id: number, show: boolean) {
    const others = this.expandedIds.peek().filter((one) => one !== id);
    this.expandedIds.value = show ? [...others, id] : others;
  }

  unbind = ({ id, deviceCategory }: DeviceModel) =>
    this.#unbinding.run(() => this.store.unBindDevice({ id, deviceCategory }));
}
