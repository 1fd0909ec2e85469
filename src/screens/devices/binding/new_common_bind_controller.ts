import { computed, signal } from '@preact/signals';
import type { DeviceEnum, DeviceModel } from '../../../backend/device_model';
import type { BlueDeviceMsg } from '../../../devices/ble_plugin';
import { bodyScale, kindCalled } from '../../../devices/catalogue';
import type { DevicesService } from '../../../devices/devices_service';
import type { DevicesStore } from '../../../devices/devices_store';
import type { KoBuleManager } from '../../../devices/ko_bule_manager';
import { translate } from '../../../l10n/translate';
import { wait, type Clock } from '../../../platform/clock';
import type { Navigator, Route } from '../../../platform/navigator';
import { Newest } from '../../../platform/newest';
import { showToast } from '../../../ui/toast';
import { OneAtATime } from '../../shared/one_at_a_time';

declare module '../../../platform/navigator' {
  interface RouteMap {
    /** Without a device every kind is looked for. */
    '/new_common_bind': { in: { deviceModel: DeviceModel | null } };
    /** The older device list names the category of the kind. */
    '/main-page/device-list-page/common-bind-page': { in: string };
  }
}

interface Needs {
  store: Pick<DevicesStore, 'deviceList' | 'bindDevice'>;
  service: Pick<DevicesService, 'putController'>;
  manager: Pick<KoBuleManager, 'checkBleEnv' | 'stopScan' | 'scanResultController'>;
  /** Looks for devices of one kind or of all. Where the person chooses from a browser's list, resolves when that is closed. */
  startScan: (kind?: DeviceEnum) => Promise<void> | undefined;
  navigator: Navigator;
  clock: Clock;
}

const scanMs = 5000;
const slideBoard = '健身滑板';
/** Until the slide board's page stands still */
const unpackingMs = 800;

const isSame = (one: string, other: string) => one.toLowerCase() === other.toLowerCase();

/** Looks for devices nearby and binds the one that the person taps. */
export class NewCommonBindController {
  readonly isScanning = signal(false);
  /** In the order in which they showed up */
  readonly foundDevices = signal<readonly DeviceModel[]>([]);
  readonly #binding = new OneAtATime();
  readonly isBinding = this.#binding.isBusy;
  readonly scanTitle = computed(() => translate(this.isScanning.value ? 'scanningDevices' : 'scanFinished'));
  readonly scanContent = computed(() => {
    if (this.isScanning.value) return translate('scanningKeepBluetooth');
    return translate(this.foundDevices.value.length ? 'selectDeviceToBind' : 'noDeviceFound');
  });
  /** 0 searching, 1 choosing, 2 binding */
  readonly step = computed(() => {
    if (this.isBinding.value) return 2;
    return !this.isScanning.value && this.foundDevices.value.length ? 1 : 0;
  });
  readonly #scans = new Newest();
  #unsubscribe = () => {};

  constructor(
    private readonly route: Route,
    /** Which kind to look for; all if there is none */
    private readonly deviceModel: DeviceModel | null | undefined,
    private readonly needs: Needs,
  ) {}

  onInit() {
    this.#unsubscribe = this.needs.manager.scanResultController.subscribe(this.#onFound);
    void this.start();
  }

  onClose() {
    this.#unsubscribe();
    this.stopScan();
  }

  start = async () => {
    if (this.isBinding.peek()) return;
    const turn = this.#scans.begin();
    this.foundDevices.value = [];
    if (!(await this.needs.manager.checkBleEnv()) || turn.aborted) return;
    this.isScanning.value = true;
    await (this.needs.startScan(this.#wanted) ?? wait(this.needs.clock, scanMs, turn));
    if (!turn.aborted) this.stopScan();
  };

  stopScan = () => {
    this.#scans.cancel();
    this.isScanning.value = false;
    this.needs.manager.stopScan();
  };

  /** Chooses the kind by hand. */
  toManualScan = () => void this.needs.navigator.replace(this.route, '/manual_bind');

  bind = (device: DeviceModel) =>
    this.#binding.run(async () => {
      this.stopScan();
      const { navigator, service, store } = this.needs;
      const { deviceCategory, localDeviceState } = device;
      if (deviceCategory === bodyScale) return void navigator.replace(this.route, '/weight_bind', device);

      const bluetoothAddress = device.address.trim();
      if (!bluetoothAddress) return showToast(translate('deviceWithoutAddress'));
      const request = { deviceName: localDeviceState.localName, deviceCategory, bluetoothAddress };
      if (!(await store.bindDevice(request))) return;

      const row = store.deviceList.find((one) => one.peek().deviceCategory === deviceCategory)!;
      const { id } = localDeviceState;
      row.value = { ...row.peek(), localDeviceState: { ...row.peek().localDeviceState, id } };
      service.putController(device);
      showToast(translate('bindSuccess'));
      void navigator.replace(this.route, '/base_device_detail', row.peek().id);
      if (deviceCategory === slideBoard) this.#showUnpacking();
    });

  #showUnpacking() {
    const { clock, navigator } = this.needs;
    clock.after(unpackingMs, () => {
      // They may have gone elsewhere, even while it was being bound.
      if (navigator.top.peek()?.name === '/base_device_detail') void navigator.push('UnpackingVideoDialog');
    });
  }

  get #wanted() {
    return this.deviceModel?.localDeviceState.deviceEnum;
  }

  #onFound = ({ id, name, address }: BlueDeviceMsg) => {
    const category = kindCalled(name, this.#wanted)?.localName;
    const kind = this.needs.store.deviceList.find((row) => row.peek().deviceCategory === category)?.peek();
    if (!kind) return;
    const device = { ...kind, address: address || id, localDeviceState: { ...kind.localDeviceState, id } };
    const isKnown = this.foundDevices
      .peek()
      .some((one) => isSame(one.address, device.address) || isSame(one.localDeviceState.id, id));
    if (!isKnown) this.foundDevices.value = [...this.foundDevices.peek(), device];
  };
}
