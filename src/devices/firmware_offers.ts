import type { OTAData } from '../backend/device_net';
import type { BaseDeiviceController } from './base_deivice_controller';
import type { DevicesStore } from './devices_store';

/** The service by which firmware is replaced. Browsers keep it closed to all pages. */
export const firmwareService = {
  serviceTag: 'f000ffc0-0451-4000-b000-000000000000',
  identifyCharacterTag: 'f000ffc1-0451-4000-b000-000000000000',
  blockCharacterTag: 'f000ffc2-0451-4000-b000-000000000000',
};

/** Finds out which firmware a device has. Every controller holds one of these. */
export class FirmwareOffers {
  /** Shown to the person at this moment, or answered already: nothing more is offered until the version is asked for anew. */
  pendingOtaData?: OTAData;

  constructor(
    private readonly device: BaseDeiviceController,
    private readonly store: Pick<DevicesStore, 'updateDeviceVersion' | 'updateDeviceProductType'>,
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
    return row.productType === productType || this.store.updateDeviceProductType(row.id, productType);
  }

  /** The device has told what it is: its version is asked for. */
  async learnProductType(productType: string) {
    if (productType && (await this.updateDeviceProductType(productType))) void this.sendOTAQueryVersion();
  }

  updateDeviceVersionCode(version: string) {
    return this.store.updateDeviceVersion(this.device.deviceModel.peek().id, version);
  }
}
