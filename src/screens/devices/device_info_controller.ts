import { computed, signal, type Signal } from '@preact/signals';
import type { DeviceModel } from '../../backend/device_model';
import type { DeviceNet, OTAData } from '../../backend/device_net';
import { canUpgrade } from '../../devices/can_upgrade';
import { smartBike } from '../../devices/catalogue';
import type { DevicesService } from '../../devices/devices_service';
import type { DevicesStore } from '../../devices/devices_store';
import type { SmartBikeController } from '../../devices/kinds/smart_bike_controller';
import { translate } from '../../l10n/translate';
import type { Navigator, Route } from '../../platform/navigator';
import { showToast } from '../../ui/toast';
import { OneAtATime } from '../shared/one_at_a_time';
import { renameDevice, unbindAndLeave } from './device_questions';

declare module '../../platform/navigator' {
  interface RouteMap {
    '/device_info': { in: { id: number } };
  }
}

interface Needs {
  store: Pick<DevicesStore, 'boundAs' | 'updateDeviceListByNet' | 'updateDeviceName' | 'unBindDevice'>;
  service: Pick<DevicesService, 'getBleControllerByCategory'>;
  net: Pick<DeviceNet, 'queryDeviceOTA'>;
  navigator: Navigator;
}

/** One bound device: what it is, and what can be changed about it */
export class DeviceInfoController {
  readonly #row = signal<Signal<DeviceModel> | undefined>(undefined);
  /** None while the list of devices is still to be loaded */
  readonly device = computed(() => this.#row.value?.value);
  readonly otaData = signal<OTAData | null>(null);
  readonly showDot = computed(() => canUpgrade(this.device.value?.moduleVersion ?? null, this.otaData.value));
  readonly isSmartBike = computed(() => this.device.value?.deviceCategory === smartBike);
  readonly #unbinding = new OneAtATime();

  constructor(
    private readonly route: Route<'/device_info'>,
    private readonly needs: Needs,
  ) {}

  async onInit() {
    const { store, net } = this.needs;
    const { id } = this.route.arguments;
    if (!store.boundAs(id)) await store.updateDeviceListByNet();
    const row = store.boundAs(id);
    if (!row) return this.route.close(); // Unbound meanwhile, perhaps on another phone.

    this.#row.value = row;
    this.#connectedBike?.resyncFromDevice();
    const { deviceCategory, productType } = row.peek();
    const reply = await net.queryDeviceOTA(deviceCategory, productType ?? '');
    if (reply.ok) this.otaData.value = reply.data;
  }

  openOTA = () => {
    const [otaData, device] = [this.otaData.peek(), this.device.peek()];
    if (otaData && device) void this.needs.navigator.push('/ota', { otaData, deviceCategory: device.deviceCategory });
  };

  rename = () => renameDevice(this.needs.navigator, this.needs.store, this.device.peek()!);

  unbind = () =>
    this.#unbinding.run(() => {
      const { navigator, store } = this.needs;
      const { id, deviceCategory } = this.device.peek()!;
      return unbindAndLeave(navigator, this.route, {
        unbind: () => store.unBindDevice({ id, deviceCategory }),
        isBound: () => store.boundAs(id) !== undefined,
      });
    });

  /** Only for the bike: it forgets the Wi-Fi, not whose it is. */
  factoryReset = async () => {
    const isSure = await this.needs.navigator.push('KoBottomComfirmDialog', {
      title: translate('factoryReset'),
      content: translate('factoryResetTip'),
      confirm: translate('factoryResetConfirm'),
    });
    if (!isSure) return;
    const bike = this.#connectedBike;
    if (!bike) return showToast(translate('factoryResetNeedConnect'));
    await bike.factoryReset();
    this.route.close();
  };

  get #connectedBike() {
    if (!this.isSmartBike.peek()) return undefined;
    const bike = this.needs.service.getBleControllerByCategory(smartBike) as SmartBikeController;
    return bike.isConnect ? bike : undefined;
  }
}
