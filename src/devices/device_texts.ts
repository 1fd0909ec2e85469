import type { BlueDeviceState, DeviceModel } from '../backend/device_model';
import { translate, translateText, type MessageKey } from '../l10n/translate';
import { isKind } from './catalogue';

/** A kind's name in the language of the app. What a person has called their device stays. */
export const shownName = (name: string) => (isKind(name) ? translateText(name) : name);

/** What a person calls their device, or else its kind: they may leave the name empty. */
export const nameOf = ({ deviceName, deviceCategory }: Pick<DeviceModel, 'deviceName' | 'deviceCategory'>) =>
  shownName(deviceName || deviceCategory);

const stateKeys: Record<BlueDeviceState, MessageKey> = {
  DISCONNECTED: 'disconnected',
  CONNECTING: 'connecting',
  SCANNING_FOR_RECONNECTION: 'stateUnknown',
  CONNECTED: 'connecting',
  SERVICE_DISCOVERING: 'connecting',
  SERVICE_DISCOVERED: 'connected',
  RELEASED: 'released',
};

export const getBottomStringByDeviceState = (state: BlueDeviceState) => translate(stateKeys[state]);

export const isOnItsWay = (state: BlueDeviceState) =>
  ['CONNECTING', 'CONNECTED', 'SERVICE_DISCOVERING', 'SCANNING_FOR_RECONNECTION'].includes(state);

/** Devices say so in place of a percentage. */
export const isCharging = (battery: number) => battery === 254 || battery === 255;

export const batteryStr = (battery: number) =>
  battery < 0 ? '' : isCharging(battery) ? translate('batteryCharging') : `${battery}%`;

/** What the bike knows of a Wi-Fi at home */
export type WifiProvisionStatus = 'unknown' | 'notProvisioned' | 'configuredNotConnected' | 'connected';

const wifiKeys: Record<WifiProvisionStatus, MessageKey> = {
  unknown: 'wifiStatusUnknown',
  notProvisioned: 'wifiNotProvisioned',
  configuredNotConnected: 'wifiConfiguredNotConnected',
  connected: 'wifiOnline',
};

export const shortLabel = (status: WifiProvisionStatus) => translate(wifiKeys[status]);
