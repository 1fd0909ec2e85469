import { isJsonMap, mapsIn, textIn } from '../platform/json_fields';
import { guarded, logDebug } from '../platform/log';
import type { SoftApNetworkChannel } from '../platform/softap_network_channel';
import { wifiNetworkFromJson, type SoftApWifiNetwork } from './softap_wifi_network';

interface SoftApHttpResult {
  /** 0 when the phone told none */
  statusCode: number;
  body: string;
}

interface SoftApPhoneWifiScan {
  ok: boolean;
  aps: SoftApWifiNetwork[];
  /** The network that the phone is in */
  currentSsid: string;
  reason: string;
}

/** The app's side of the way into the bike's own network. Only a request to the bike may fail. */
export class SoftApNetworkBinder {
  constructor(private readonly channel: SoftApNetworkChannel) {}

  async bind() {
    const isBound = await guarded('SoftAP bindSoftApNetwork', () => this.channel.bindSoftApNetwork());
    return isBound === true;
  }

  async unbind() {
    await guarded('SoftAP unbindNetwork', () => this.channel.unbindNetwork());
  }

  async http(httpMethod: 'GET' | 'POST', path: string, body?: string): Promise<SoftApHttpResult> {
    const reply = await this.channel.softApHttp({ httpMethod, path, body });
    const { statusCode, body: answer } = isJsonMap(reply) ? reply : {};
    const result = { statusCode: Math.trunc(Number(statusCode ?? 0)), body: textIn(answer) };
    logDebug('SoftAP softApHttp', httpMethod, path, '->', result.statusCode, `len=${result.body.length}`);
    return result;
  }

  async scanNearbyWifi(): Promise<SoftApPhoneWifiScan> {
    try {
      const reply = await this.channel.scanNearbyWifi();
      const { ok, aps, currentSsid, reason } = isJsonMap(reply) ? reply : {};
      return {
        ok: ok === true,
        aps: mapsIn(aps).map(wifiNetworkFromJson),
        currentSsid: textIn(currentSsid).trim(),
        reason: textIn(reason),
      };
    } catch (error) {
      logDebug('SoftAP scanNearbyWifi failed', error);
      return { ok: false, aps: [], currentSsid: '', reason: String(error) };
    }
  }
}
