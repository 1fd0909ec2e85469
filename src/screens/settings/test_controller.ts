import { signal } from '@preact/signals';
import * as z from 'zod/mini';
import { newDeviceModel, type DeviceModel } from '../../backend/device_model';
import type { StorageService } from '../../platform/storage_service';

declare module '../../platform/navigator' {
  interface RouteMap {
    '/test': object;
  }
}

const kind = { localName: '', icon: '', blueNameTag: '', deviceEnum: 'rope' } as const;
const storedDevices = z.array(z.looseObject({ id: z.int() }));

/** Shows that a list of devices outlives the run: each tap stores another one. */
export class TestController {
  readonly counter = signal(0);

  constructor(private readonly storage: StorageService) {
    this.counter.value = storage.getObj('DEVICE_LIST', storedDevices)?.[0]?.id ?? 0;
  }

  run = () => {
    this.counter.value++;
    const device: DeviceModel = { ...newDeviceModel(kind), id: this.counter.value };
    void this.storage.saveObj('DEVICE_LIST', [device]);
  };

  delete = () => {
    void this.storage.removeKey('DEVICE_LIST');
  };
}
