import * as z from 'zod/mini';
import type { OTAData } from '../backend/device_net';
import { translate } from '../l10n/translate';
import { bytesOfHex } from '../platform/bluetooth_text';
import type { BaseDeiviceController, DeviceNeeds } from './base_deivice_controller';
import type { BlueValueChangeMsg } from './ble_plugin';
import { canUpgrade } from './can_upgrade';

/** The service by which firmware is replaced. Browsers keep it closed to all pages. */
export const firmwareService = {
  serviceTag: 'f000ffc0-0451-4000-b000-000000000000',
  identifyCharacterTag: 'f000ffc1-0451-4000-b000-000000000000',
  blockCharacterTag: 'f000ffc2-0451-4000-b000-000000000000',
};

/** Versions that a person doesn't want to hear of again */
const rejectDeviceMsgs = z.array(z.object({ productType: z.string(), versions: z.array(z.string()) }));

/** Finds out which firmware a device has, and offers a newer one. Every controller holds one of these. */
export class FirmwareOffers {
  /** Shown to the person at this moment, or answered already: nothing more is offered until the version is asked for anew. */
  pendingOtaData?: OTAData;
  #isAsking = false;

  constructor(
    private readonly device: BaseDeiviceController,
    private readonly needs: Pick<DeviceNeeds, 'store' | 'net' | 'storage' | 'navigator'>,
  ) {}

  openOTANotification() {
    this.device.openNotification(firmwareService.serviceTag, firmwareService.identifyCharacterTag);
  }

  sendOTAQueryVersion() {
    this.pendingOtaData = undefined;
    const { serviceTag: srcId, identifyCharacterTag: writeId } = firmwareService;
    return this.device.writeValue('00', { srcId, writeId });
  }

  /** False when nothing is bound. The same type again is no news, and not sent. */
  async updateDeviceProductType(productType: string) {
    const row = this.device.deviceModel.peek();
    return row.productType === productType || this.needs.store.updateDeviceProductType(row.id, productType);
  }

  /** The device has told what it is: its version is asked for. */
  async learnProductType(productType: string) {
    if (productType && (await this.updateDeviceProductType(productType))) void this.sendOTAQueryVersion();
  }

  updateDeviceVersionCode(version: string) {
    return this.needs.store.updateDeviceVersion(this.device.deviceModel.peek().id, version);
  }

  /** Picks out the answer to the question for the version. */
  async handleOTAFromReceiverData({ service, characteristic, value }: BlueValueChangeMsg) {
    const { serviceTag, identifyCharacterTag } = firmwareService;
    const isVersion =
      service.toLowerCase() === serviceTag &&
      characteristic.toLowerCase() === identifyCharacterTag &&
      value.length === 20;
    if (!isVersion || this.pendingOtaData) return;
    const [low, high] = bytesOfHex(value);
    const version = `${high}.${low}`;
    const { deviceCategory, productType, moduleVersion } = this.device.deviceModel.peek();
    if (!productType) return;
    if (moduleVersion !== version && !(await this.updateDeviceVersionCode(version))) return;
    await this.handleOTA(deviceCategory, productType, version);
  }

  async handleOTA(deviceCategory: string, productType: string, localVersion: string) {
    const reply = await this.needs.net.queryDeviceOTA(deviceCategory, productType);
    const otaData = reply.ok ? reply.data : null;
    if (!otaData || !canUpgrade(localVersion, otaData) || this.hasRejectOTAVersion(otaData.versionCode)) return;
    // The device may be gone by now, and with it the person. Whoever updates already needs no offer.
    const isWelcome = this.device.deviceState.peek() === 'SERVICE_DISCOVERED' && !this.device.valueChangeListener;
    if (!isWelcome || this.#isAsking) return;

    this.pendingOtaData = otaData;
    this.#isAsking = true;
    const answer = await this.needs.navigator.push('KoToggleComfirmDialog', {
      title: translate('newFirmwarePrompt'),
      content: translate('newFrimwareAvailable'),
      label: translate('dontPromptAgain'),
    });
    this.#isAsking = false;
    if (answer?.isConfirmed) void this.needs.navigator.push('/ota', { otaData, deviceCategory });
    else if (answer?.isTicked) this.rejectOTAVersion(otaData.versionCode);
  }

  hasRejectOTAVersion(version: string) {
    return this.#rejected.find(this.#isOfThisType)?.versions.includes(version) ?? false;
  }

  rejectOTAVersion(version: string) {
    if (this.hasRejectOTAVersion(version)) return;
    const all = this.#rejected;
    const own = all.find(this.#isOfThisType);
    if (own) own.versions.push(version);
    else all.push({ productType: this.#productType, versions: [version] });
    void this.needs.storage.saveObj('REJECTED_DEVICE_VERSIONS', all);
  }

  get #rejected() {
    return this.needs.storage.getObj('REJECTED_DEVICE_VERSIONS', rejectDeviceMsgs) ?? [];
  }

  get #productType() {
    return this.device.deviceModel.peek().productType ?? '';
  }

  readonly #isOfThisType = ({ productType }: { productType: string }) => productType === this.#productType;
}
