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
  /** Whether something reads the body scale for the app */
  canWeigh: boolean;
}

/** A kind of device, plain ones included */
export interface Choice {
  name: string;
  icon: string;
  /** Missing for what the app can't read. */
  jumpToBind: (() => void) | undefined;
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

  constructor(route: Route<'/manual_bind'>, { store, nomal, navigator, canWeigh }: Needs) {
    this.allDevices = [
      ...store.deviceList.map((row): Choice => {
        const deviceModel = row.peek();
        const { deviceCategory: name, localDeviceState } = deviceModel;
        const toScale = canWeigh ? () => void navigator.replace(route, '/weight_bind', deviceModel) : undefined;
        const toSearch = () => void navigator.replace(route, '/new_common_bind', { deviceModel });
        return { name, icon: localDeviceState.icon, jumpToBind: name === bodyScale ? toScale : toSearch };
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
