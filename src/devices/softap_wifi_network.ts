import { integerIn, textIn, type JsonMap } from '../platform/json_fields';

/** A Wi-Fi in reach of the phone or of the bike */
export interface SoftApWifiNetwork {
  /** Its name */
  ssid: string;
  /** Signal strength in dBm */
  rssi: number;
  /** 0 for an open network; all others want a password. */
  authmode: number;
  channel: number;
}

export const looksLike5gName = (name: string) => /5g|[_-]5$/i.test(name);

export const looksLike5g = ({ channel, ssid }: SoftApWifiNetwork) => channel > 14 || looksLike5gName(ssid);

/** Phones and bikes have several names for the same. */
export function wifiNetworkFromJson(map: JsonMap): SoftApWifiNetwork {
  const numbers = {
    rssi: map.rssi ?? map.RSSI,
    authmode: map.authmode ?? map.auth_mode ?? map.authMode ?? 1,
    channel: map.channel ?? map.primary,
  };
  return {
    ssid: textIn(map.ssid ?? map.SSID ?? map.name),
    rssi: integerIn(numbers, 'rssi'),
    authmode: integerIn(numbers, 'authmode'),
    channel: integerIn(numbers, 'channel'),
  };
}
