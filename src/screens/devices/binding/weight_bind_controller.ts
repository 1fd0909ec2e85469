import { signal } from '@preact/signals';
import type { DeviceModel } from '../../../backend/device_model';
import { noReading, type AiLink } from '../../../devices/ai_link';
import type { DevicesStore } from '../../../devices/devices_store';
import { logDebug } from '../../../platform/log';
import type { Navigator, Route } from '../../../platform/navigator';
import { OneAtATime } from '../../shared/one_at_a_time';

declare module '../../../platform/navigator' {
  interface RouteMap {
    '/weight_bind': { in: DeviceModel };
  }
}

/** Waits until someone steps on a scale. Whoever sees the same number there binds that one. */
export class WeightBindController {
  readonly weightData = signal(noReading);
  readonly binding = new OneAtATime();
  /** Of the scale that sent the last reading */
  #mac = '';
  readonly #life = new AbortController();

  constructor(
    private readonly route: Route<'/weight_bind'>,
    private readonly link: AiLink,
    private readonly store: Pick<DevicesStore, 'bindDevice'>,
    private readonly navigator: Navigator,
  ) {}

  async onInit() {
    void this.link.initSdk();
    this.link.initDataChange((mac, data) => {
      logDebug('WeightBindController dataChange');
      this.#mac = mac;
      this.weightData.value = data;
    });
    void this.link.unBindBleService();
    if ((await this.link.bindBleService()) && !this.#life.signal.aborted) void this.link.startScan();
  }

  onClose() {
    if (this.#life.signal.aborted) return; // The weight page may have the plugin by now.
    this.#life.abort();
    void this.link.stopScan();
    void this.link.unBindBleService();
  }

  /** What was found is another's scale. */
  searchAgain = async () => {
    await this.link.stopScan();
    this.weightData.value = noReading;
    await this.link.startScan();
  };

  /** A scale weighs anybody: also whoever couldn't bind it, and was told why, goes on to its page. */
  bind = () =>
    this.binding.run(async () => {
      const { deviceCategory } = this.route.arguments;
      await this.store.bindDevice({ deviceName: deviceCategory, deviceCategory, bluetoothAddress: this.#mac });
      this.onClose();
      void this.navigator.replace(this.route, '/weight_detail', this.route.arguments);
    });
}
