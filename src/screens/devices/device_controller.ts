import { computed, signal } from '@preact/signals';
import type { DeviceModel } from '../../backend/device_model';
import { bodyScale, isInSeriesTab } from '../../devices/catalogue';
import type { DevicesService } from '../../devices/devices_service';
import type { DevicesStore } from '../../devices/devices_store';
import type { NomalDeviceModel, NomalDevicesStore } from '../../devices/nomal_devices_store';
import { translate, translateWithParams } from '../../l10n/translate';
import { logDebug } from '../../platform/log';
import type { Navigator } from '../../platform/navigator';
import type { StorageService } from '../../platform/storage_service';

/** A kind of device that can be had */
interface CatalogueRow {
  name: string;
  sub: string;
  icon: string;
  bound: boolean;
  add: () => void;
  open: () => void;
}

interface Surroundings {
  store: Pick<DevicesStore, 'deviceList'>;
  nomal: Pick<NomalDevicesStore, 'deviceList' | 'bindDevice'>;
  service: Pick<DevicesService, 'putController'>;
  storage: Pick<StorageService, 'save'>;
  navigator: Navigator;
}

const rowsAtFirst = 5;

export const isConnected = ({ localDeviceState }: DeviceModel) => localDeviceState.state === 'SERVICE_DISCOVERED';

/** The devices that can be had, and those that the person has */
export class DeviceController {
  /** A tab of `isInSeriesTab` */
  readonly catalogFilter = signal(0);
  readonly catalogExpanded = signal(false);
  readonly boundBle = computed(() =>
    this.app.store.deviceList.map(({ value }) => value).filter(({ isBind }) => isBind),
  );
  readonly boundNomal = computed(() => this.app.nomal.deviceList.value.filter(({ isBind }) => isBind));
  readonly catalogue = computed((): CatalogueRow[] => [
    ...this.app.store.deviceList.map(({ value: row }) => ({
      name: row.deviceCategory,
      sub: translate('connectsByBluetooth'),
      icon: row.localDeviceState.icon,
      bound: row.isBind,
      add: () => this.addFromCatalog(row),
      open: () => this.jumpToDetail(row),
    })),
    ...this.app.nomal.deviceList.value.map((row) => ({
      name: row.deviceCategory,
      sub: translate('needsNoConnection'),
      icon: row.icon,
      bound: row.isBind,
      add: () => void this.app.nomal.bindDevice(row.deviceCategory),
      open: () => this.jumpToNomalDetail(row),
    })),
  ]);
  readonly filtered = computed(() =>
    this.catalogue.value.filter(({ name }) => isInSeriesTab(name, this.catalogFilter.value)),
  );
  readonly shown = computed(() =>
    this.catalogExpanded.value ? this.filtered.value : this.filtered.value.slice(0, rowsAtFirst),
  );
  readonly hasMore = computed(() => this.filtered.value.length > rowsAtFirst);
  readonly summary = computed(() => {
    const ble = this.boundBle.value;
    const bound = ble.length + this.boundNomal.value.length;
    return bound
      ? translateWithParams('connectedAndBound', { connected: ble.filter(isConnected).length, bound })
      : translate('noDeviceBound');
  });

  constructor(private readonly app: Surroundings) {}

  toggleCatalog = () => {
    this.catalogExpanded.value = !this.catalogExpanded.value;
  };

  setCatalogFilter = (index: number) => {
    this.catalogFilter.value = index;
  };

  toBind = () => {
    logDebug('toBind');
    void this.app.navigator.push('/new_common_bind', { deviceModel: null });
  };

  /** The scale speaks another way than the rest, and is bound on a page of its own. */
  addFromCatalog(deviceModel: DeviceModel) {
    const { navigator } = this.app;
    if (deviceModel.deviceCategory === bodyScale) void navigator.push('/weight_bind', deviceModel);
    else void navigator.push('/new_common_bind', { deviceModel });
  }

  jumpToDetail(model: DeviceModel) {
    const { navigator, service, storage } = this.app;
    void storage.save('RECENT_DEVICE_CATEGORY', model.deviceCategory);
    service.putController(model);
    if (model.deviceCategory === bodyScale) void navigator.push('/weight_detail', model);
    else void navigator.push('/base_device_detail', model.id);
  }

  jumpToNomalDetail = (data: NomalDeviceModel) => void this.app.navigator.push('/nomal_device', { data });
}
