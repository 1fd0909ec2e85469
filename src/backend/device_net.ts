import * as z from 'zod/mini';
import { textIn } from '../platform/json_fields';
import { field, integer, listReply, text, textOrNull } from './lenient_fields';
import type { RestClient } from './rest_client';

/** 是 or 否. The lists are of what is bound: a gap means nothing else. */
const isBind = field((value) => textIn(value ?? '是'));

/** A smart device that the account has bound */
const deviceData = z.object({
  /** 0 where the row has a gap. It is read all the same, as without a category: its device may be in use. */
  id: z.catch(integer, 0),
  deviceCategory: text,
  bluetoothAddress: text,
  deviceName: text,
  isBind,
  mcuVersion: text,
  moduleType: textOrNull,
  moduleVersion: textOrNull,
  productType: textOrNull,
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
const nomalDeviceBindData = z.object({ deviceCategory: z.string(), isBind });

/** A firmware for a device */
export const otaData = z.pipe(
  z.object({
    version_code: z.string(),
    upgrade_zh: text,
    upgrade_en: text,
    upgrade_link: z.string(),
  }),
  z.transform((sent) => ({
    versionCode: sent.version_code,
    upgradeZh: sent.upgrade_zh,
    upgradeEn: sent.upgrade_en,
    upgradeLink: sent.upgrade_link,
  })),
);
export type OTAData = z.infer<typeof otaData>;

export class DeviceNet {
  constructor(private readonly client: RestClient) {}

  /** The smart devices that the account has bound */
  homeIndex = () => this.client.get('appDevice/queryBindDevice', listReply(deviceData));
  bind = (request: BindReuqest) => this.client.post('appDevice/bind', z.unknown(), request);
  unbind = (request: UnbindReuqest) => this.client.post('appDevice/unbindDevice', z.unknown(), request);

  updateDeviceName = (id: number, deviceName: string) =>
    this.client.post('appDevice/updateDeviceName', z.unknown(), { id, deviceName });
  updateDeviceVersion = (id: number, moduleVersion: string) =>
    this.client.post('appDevice/updateDeviceVersion', z.unknown(), { id, moduleVersion });
  updateDeviceProductType = (id: number, productType: string) =>
    this.client.post('appDevice/updateDeviceProductType', z.unknown(), { id, productType });

  queryNomalBindDevice = () => this.client.get('appDevice/queryBindNomalDevice', listReply(nomalDeviceBindData));
  bindNomal = (deviceCategory: string | number) =>
    this.client.get('appDevice/bindNomal', z.unknown(), { deviceCategory });
  unbindNomal = (deviceCategory: string | number) =>
    this.client.get('appDevice/unbindNomal', z.unknown(), { deviceCategory });

  /** The newest firmware for a device */
  queryDeviceOTA = (productId: string, productType: string) =>
    this.client.get('appOTA/query', z.nullable(otaData), { product_id: productId, product_type: productType });
}
