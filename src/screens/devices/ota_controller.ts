import { computed, signal } from '@preact/signals';
import type { OTAData } from '../../backend/device_net';
import type { BlueValueChangeMsg } from '../../devices/ble_plugin';
import type { DevicesService } from '../../devices/devices_service';
import { fetchFirmware } from '../../devices/firmware_file';
import { firmwareService } from '../../devices/firmware_offers';
import { FirmwareTransfer } from '../../devices/firmware_transfer';
import { translate } from '../../l10n/translate';
import { numberOfHex } from '../../platform/bluetooth_text';
import { wait, type Clock } from '../../platform/clock';
import { logDebug, logError } from '../../platform/log';
import type { Route } from '../../platform/navigator';
import { Newest } from '../../platform/newest';
import { showToast } from '../../ui/toast';

declare module '../../platform/navigator' {
  interface RouteMap {
    '/ota': { in: { otaData: OTAData; deviceCategory: string } };
  }
}

type OTAState = 'DEFALT' | 'UPDATING' | 'FINSHED';

/** What a device says in the place of a block's number */
const complete = 'eeee';
const answerMs = 10_000;
/** Of the whole way */
const downloadShare = 0.3;

interface Needs {
  service: Pick<DevicesService, 'getBleControllerByCategory'>;
  fetch: typeof fetch;
  clock: Clock;
}

/** Downloads new firmware and hands it to the device, which leads from then on. */
export class OTAController {
  readonly otaData;
  readonly device;
  readonly #isUpdating = signal(false);
  readonly #downloaded = signal(0);
  readonly #transfer = signal<FirmwareTransfer | undefined>(undefined);
  /** From 0 to 1 */
  readonly progress = computed(() => {
    const sent = this.#transfer.value?.progress.value ?? 0;
    return this.#downloaded.value * downloadShare + sent * (1 - downloadShare);
  });
  readonly otaState = computed<OTAState>(() => {
    if (!this.#isUpdating.value) return 'DEFALT';
    return this.#transfer.value?.progress.value === 1 ? 'FINSHED' : 'UPDATING';
  });
  readonly #answers = new Newest();
  readonly #life = new AbortController();
  #unfollow = () => {};

  constructor(
    private readonly route: Route<'/ota'>,
    private readonly needs: Needs,
  ) {
    this.otaData = route.arguments.otaData;
    this.device = needs.service.getBleControllerByCategory(route.arguments.deviceCategory);
  }

  onInit() {
    const { device } = this;
    device.valueChangeListener = this.#onReply;
    let wasConnected = false;
    this.#unfollow = device.deviceState.subscribe((state) => {
      const isConnected = state === 'SERVICE_DISCOVERED';
      if (isConnected) this.#listen();
      else if (wasConnected) {
        showToast(translate('deviceBluetoothDisconnected'));
        this.route.close();
      }
      wasConnected = isConnected;
    });
  }

  onClose() {
    this.#life.abort();
    this.#answers.cancel();
    this.#unfollow();
    this.#transfer.peek()?.stop();
    delete this.device.valueChangeListener;
  }

  startUpdate = async () => {
    if (this.#isUpdating.peek()) return;
    this.#isUpdating.value = true;
    const image = await this.#download();
    if (this.#life.signal.aborted) return;
    if (!image) return this.#giveUp(translate('downloadFailed'));
    this.#transfer.value = new FirmwareTransfer(this.device, this.needs.clock, image);
    this.#transfer.peek()!.announce();

    const isAnswered = this.#answers.begin();
    await wait(this.needs.clock, answerMs, isAnswered);
    if (!isAnswered.aborted) this.#giveUp(translate('firmwareProblem'));
  };

  #listen() {
    const { serviceTag, identifyCharacterTag, blockCharacterTag } = firmwareService;
    this.device.openNotification(serviceTag, identifyCharacterTag);
    this.device.openNotification(serviceTag, blockCharacterTag);
  }

  async #download() {
    try {
      return await fetchFirmware(this.otaData.upgradeLink, {
        fetch: this.needs.fetch,
        life: this.#life.signal,
        onProgress: (fraction) => (this.#downloaded.value = fraction),
      });
    } catch (error) {
      if (!this.#life.signal.aborted) logError('firmware', error);
      return undefined;
    }
  }

  /** Only answers of two bytes are about blocks. A version, say, may still be on its way. */
  readonly #onReply = ({ service, value }: BlueValueChangeMsg) => {
    const transfer = this.#transfer.peek();
    if (!transfer || service.toLowerCase() !== firmwareService.serviceTag || value.length !== 4) return;
    logDebug('ota', value);
    this.#answers.cancel();
    if (value.toLowerCase() === complete) {
      showToast(translate('firmwareUpdated'));
      return this.route.close();
    }
    const block = numberOfHex(value, 'little');
    if (block > 0) showToast(translate('firmwareProblem'));
    transfer.sendFrom(block);
  };

  #giveUp(why: string) {
    showToast(why);
    this.#downloaded.value = 0;
    this.#transfer.value = undefined;
    this.#isUpdating.value = false;
  }
}
