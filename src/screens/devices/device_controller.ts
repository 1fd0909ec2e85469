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
  /** Missing for what the app can't read. */
  add: (() => void) | undefined;
  open: () => void;
}

interface Needs {
  store: Pick<DevicesStore, 'deviceList' | 'state' | 'updateDeviceListByNet'>;
  nomal: Pick<NomalDevicesStore, 'deviceList' | 'state' | 'updateDeviceListByNet' | 'bindDevice'>;
  service: Pick<DevicesService, 'putController'>;
  storage: Pick<StorageService, 'save'>;
  navigator: Navigator;
  /** Whether something reads the body scale for the app */
  canWeigh: boolean;
}

const rowsAtFirst = 5;

/** While nothing is known to be bound */
const summaries = { loading: 'loading', failed: 'devicesNotLoaded', shown: 'noDeviceBound' } as const;

export const isConnected = ({ localDeviceState }: DeviceModel) => localDeviceState.state === 'SERVICE_DISCOVERED';

/** The devices that can be had, and those that the person has */
export class DeviceController {
  /** Its place in `seriesTabs` */
  readonly catalogFilter = signal(0);
  readonly catalogExpanded = signal(false);
  /** Of what is bound, smart and plain: `shown` once both lists are there */
  readonly state = computed(() => {
    const states = [this.needs.store.state.value, this.needs.nomal.state.value];
    return (['failed', 'loading'] as const).find((state) => states.includes(state)) ?? 'shown';
  });
  readonly boundBle = computed(() =>
    this.needs.store.deviceList.map(({ value }) => value).filter(({ isBind }) => isBind),
  );
  readonly boundNomal = computed(() => this.needs.nomal.deviceList.value.filter(({ isBind }) => isBind));
  readonly catalogue = computed((): CatalogueRow[] => [
    ...this.needs.store.deviceList.map(({ value: row }) => ({
      name: row.deviceCategory,
      sub: translate(this.canRead(row) ? 'connectsByBluetooth' : 'scaleUnreadable'),
      icon: row.localDeviceState.icon,
      bound: row.isBind,
      add: this.canRead(row) ? () => this.addFromCatalog(row) : undefined,
      open: () => this.jumpToDetail(row),
    })),
    ...this.needs.nomal.deviceList.value.map((row) => ({
      name: row.deviceCategory,
      sub: translate('needsNoConnection'),
      icon: row.icon,
      bound: row.isBind,
      add: () => void this.needs.nomal.bindDevice(row.deviceCategory),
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
      : translate(summaries[this.state.value]);
  });

  constructor(private readonly needs: Needs) {}

  canRead = ({ deviceCategory }: DeviceModel) => deviceCategory !== bodyScale || this.needs.canWeigh;

  load = () => {
    void this.needs.store.updateDeviceListByNet();
    void this.needs.nomal.updateDeviceListByNet();
  };

  toggleCatalog = () => {
    this.catalogExpanded.value = !this.catalogExpanded.value;
  };

  setCatalogFilter = (index: number) => {
    this.catalogFilter.value = index;
  };

  toBind = () => {
    logDebug('toBind');
    void this.needs.navigator.push('/new_common_bind', { deviceModel: null });
  };

  /** The scale speaks another way than the rest, and is bound on a page of its own. */
  addFromCatalog(deviceModel: DeviceModel) {
    const { navigator } = this.needs;
    if (deviceModel.deviceCategory === bodyScale) void navigator.push('/weight_bind', deviceModel);
    else void navigator.push('/new_common_bind', { deviceModel });
  }

  jumpToDetail(model: DeviceModel) {
    const { navigator, service, storage } = this.needs;
    void storage.save('RECENT_DEVICE_CATEGORY', model.deviceCategory);
    service.putController(model);
    if (model.deviceCategory === bodyScale) void navigator.push('/weight_detail', model);
    else void navigator.push('/base_device_detail', model.id);
  }

  jumpToNomalDetail = (data: NomalDeviceModel) => void this.needs.navigator.push('/nomal_device', { data });
}
