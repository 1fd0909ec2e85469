import * as z from 'zod/mini';
import { orNull } from './or_null';
import type { RestClient } from './rest_client';

const text = z.string();

/** A smart device that the account has bound */
const deviceData = z.object({
  id: z.int(),
  bluetoothAddress: text,
  deviceCategory: text,
  deviceName: text,
  /** 是 or 否 */
  isBind: text,
  isDel: text,
  mcuVersion: z.optional(z.unknown()),
  moduleType: orNull(text),
  moduleVersion: orNull(text),
  productType: orNull(text),
  status: z.optional(z.unknown()),
  connect: orNull(text),
  deviceImg: orNull(z.int()),
});
export type DeviceData = z.infer<typeof deviceData>;

export interface BindReuqest {
  deviceName: string;
  deviceCategory: string;
  bluetoothAddress: string;
}

export interface UnbindReuqest {
  id: number;
  deviceCategory: string;
}

/** A device without Bluetooth that the account has bound */
const nomalDeviceBindData = z.object({ deviceCategory: text, isBind: text });

/** A firmware for a device */
export const otaData = z.pipe(
  z.object({
    id: z.int(),
    version_code: text,
    upgrade_zh: text,
    upgrade_en: text,
    package_name: text,
    upgrade_link: text,
  }),
  z.transform((sent) => ({
    id: sent.id,
    versionCode: sent.version_code,
    upgradeZh: sent.upgrade_zh,
    upgradeEn: sent.upgrade_en,
    packageName: sent.package_name,
    upgradeLink: sent.upgrade_link,
  })),
);
export type OTAData = z.infer<typeof otaData>;

export class DeviceNet {
  constructor(private readonly client: RestClient) {}

  /** The smart devices that the account has bound */
  homeIndex = () => this.client.get('appDevice/queryBindDevice', z.nullable(z.array(deviceData)));
  bind = (request: BindReuqest) => this.client.post('appDevice/bind', z.unknown(), request);
  unbind = (request: UnbindReuqest) => this.client.post('appDevice/unbindDevice', z.unknown(), request);

  updateDeviceName = (id: number, deviceName: string) =>
    this.client.post('appDevice/updateDeviceName', z.unknown(), { id, deviceName });
  updateDeviceVersion = (id: number, moduleVersion: string) =>
    this.client.post('appDevice/updateDeviceVersion', z.unknown(), { id, moduleVersion });
  updateDeviceProductType = (id: number, productType: string) =>
    this.client.post('appDevice/updateDeviceProductType', z.unknown(), { id, productType });

  queryNomalBindDevice = () =>
    this.client.get('appDevice/queryBindNomalDevice', z.nullable(z.array(nomalDeviceBindData)));
  bindNomal = (deviceCategory: string | number) =>
    this.client.get('appDevice/bindNomal', z.unknown(), { deviceCategory });
  unbindNomal = (deviceCategory: string | number) =>
    this.client.get('appDevice/unbindNomal', z.unknown(), { deviceCategory });

  /** The newest firmware for a device */
  queryDeviceOTA = (productId: string, productType: string) =>
    this.client.get('appOTA/query', z.nullable(otaData), { product_id: productId, product_type: productType });
}
