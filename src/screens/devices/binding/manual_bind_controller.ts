import { computed, signal } from '@preact/signals';
import { bodyScale, isInSeriesTab } from '../../../devices/catalogue';
import { shownName } from '../../../devices/device_texts';
import type { DevicesStore } from '../../../devices/devices_store';
import type { NomalDevicesStore } from '../../../devices/nomal_devices_store';
import type { Navigator, Route } from '../../../platform/navigator';

declare module '../../../platform/navigator' {
  interface RouteMap {
    '/manual_bind': object;
    '/manual_search_bind': object;
  }
}

interface Needs {
  store: Pick<DevicesStore, 'deviceList'>;
  nomal: Pick<NomalDevicesStore, 'deviceList' | 'bindDevice'>;
  navigator: Navigator;
}

/** A kind of device, plain ones included */
export interface Choice {
  name: string;
  icon: string;
  jumpToBind: () => void;
}

/** All kinds, one of which the person adds without looking for everything nearby. */
export class ManualBindController {
  readonly tabIndex = signal(0);
  readonly searchText = signal('');
  readonly allDevices: readonly Choice[];
  readonly shown = computed(() => this.allDevices.filter(({ name }) => isInSeriesTab(name, this.tabIndex.value)));
  /** By the name that people see, or the Chinese one that stands on the device */
  readonly searchResults = computed(() => {
    const wanted = this.searchText.value.trim().toLowerCase();
    return this.allDevices.filter(({ name }) =>
      [name, shownName(name).toLowerCase()].some((one) => one.includes(wanted)),
    );
  });

  constructor(route: Route<'/manual_bind'>, { store, nomal, navigator }: Needs) {
    this.allDevices = [
      ...store.deviceList.map((row): Choice => {
        const deviceModel = row.peek();
        const { deviceCategory: name, localDeviceState } = deviceModel;
        const jumpToBind = () =>
          name === bodyScale
            ? void navigator.replace(route, '/weight_bind', deviceModel)
            : void navigator.replace(route, '/new_common_bind', { deviceModel });
        return { name, icon: localDeviceState.icon, jumpToBind };
      }),
      // Nothing to look for: they are bound at once.
      ...nomal.deviceList.peek().map(({ deviceCategory: name, icon }): Choice => ({
        name,
        icon,
        jumpToBind: () => void nomal.bindDevice(name, route),
      })),
    ];
  }

  updateTabIndex = (index: number) => {
    this.tabIndex.value = index;
  };
}
