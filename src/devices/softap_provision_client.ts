import { wait, type Clock } from '../platform/clock';
import { isJsonMap, mapsIn, textIn, type JsonMap } from '../platform/json_fields';
import { logDebug, logError } from '../platform/log';
import type { SoftApNetworkBinder } from './softap_network_binder';
import { wifiNetworkFromJson, type SoftApWifiNetwork } from './softap_wifi_network';

/** How the names of the bikes' own networks begin */
export const hotspotName = 'Hi-ZRNBEL';

interface SoftApScanResult {
  support5g: boolean;
  /** The strongest first */
  aps: SoftApWifiNetwork[];
}

/** The bike has refused a network. The message is a code, or the bike's own words. */
export class SoftApSubmitException extends Error {}

/** Words in a failure after which it is worth to try again */
const lostWhileScanning =
  /abort|connection|reset|closed|not on the network|softap network|eperm|operation not permitted/i;
const lostWhileSubmitting = /connection|reset|closed|broken|abort|not on the network/i;
const tookTooLong = /timeout|timed out/i;
const redirects = [301, 302, 307, 308];

/** Speaks to the page that a bike has in its own network. Failures say in words what happened. */
export class SoftApProvisionClient {
  constructor(
    private readonly binder: Pick<SoftApNetworkBinder, 'bind' | 'http'>,
    private readonly clock: Clock,
  ) {}

  /** Something answers at the bike's address. It needn't be the bike. */
  async ping() {
    for (const path of ['/', '/scan']) {
      try {
        return (await this.binder.http('GET', path)).statusCode < 500;
      } catch (error) {
        logDebug('SoftAP ping', path, 'failed', error);
      }
    }
    return false;
  }

  /** Fails unless it is the bike: the login page of a café answers too, and must not get anyone's password. */
  async ensureBike() {
    try {
      await this.#ask('/saved/list');
    } catch {
      await this.#ask('/scan');
    }
  }

  async scan(): Promise<SoftApScanResult> {
    for (let attempt = 1; ; attempt++) {
      try {
        return scanResultOf(await this.#ask('/scan'));
      } catch (error) {
        logDebug('SoftAP /scan attempt', attempt, 'failed', error);
        if (attempt === 3 || !lostWhileScanning.test(String(error))) throw error;
      }
      await this.binder.bind();
      await wait(this.clock, attempt * 400);
    }
  }

  /** Done once the bike has taken the network. It has to be the one that answers, each time. */
  async submit(ssid: string, password: string) {
    try {
      await this.#submitOnce(ssid, password);
    } catch (error) {
      const isRefusal = error instanceof SoftApSubmitException;
      if (isRefusal ? error.message !== 'wifi_connect_failed' : !lostWhileSubmitting.test(String(error))) throw error;
      logDebug('SoftAP /submit first attempt', error);
      await this.binder.bind();
      await wait(this.clock, 600);
      await this.#submitOnce(ssid, password);
    }
  }

  /** The networks that the bike knows. It joins the first one by itself. */
  async listSaved(): Promise<string[]> {
    try {
      const reply = await this.#ask('/saved/list');
      const ssids = Array.isArray(reply) ? reply : reply.ssids;
      return Array.isArray(ssids) ? ssids.map(textIn).filter((ssid) => ssid !== '') : [];
    } catch (error) {
      logDebug('SoftAP /saved/list skipped', error);
      return [];
    }
  }

  deleteSaved = (index: number) => this.binder.http('GET', `/saved/delete?index=${index}`);
  setDefaultSaved = (index: number) => this.binder.http('GET', `/saved/set_default?index=${index}`);

  /** The bike closes its network, perhaps before it has answered. */
  async exitConfigMode() {
    try {
      await this.binder.http('POST', '/exit', '');
    } catch (error) {
      logDebug('SoftAP /exit exception (often OK)', error);
    }
  }

  async #submitOnce(ssid: string, password: string) {
    await this.ensureBike();
    logDebug(`SoftAP POST /submit ssidLen=${ssid.length} pwdLen=${password.length}`);
    try {
      const reply = await this.binder.http('POST', '/submit', JSON.stringify({ ssid, password }));
      if (reply.body.trim() === '') {
        if (reply.statusCode >= 400) throw new SoftApSubmitException('empty_response');
        // Browsers hide what a redirect says. It may be a login page's: then only the bike can tell whether it got anything.
        if (redirects.includes(reply.statusCode)) throw new Error('SoftAP /submit redirected: not on the network');
        return;
      }
      const { success, error } = asMap(decodeBody(reply.body, '/submit'));
      if (textIn(success) !== 'true') throw new SoftApSubmitException(humanizeSubmitError(textIn(error)));
    } catch (error) {
      if (error instanceof SoftApSubmitException) throw error;
      logError('SoftAP /submit', error);
      if (tookTooLong.test(String(error))) throw new SoftApSubmitException(humanizeSubmitError('timeout'));
      if (!lostWhileSubmitting.test(String(error))) throw error;
      if (!(await this.#verifySavedAfterDrop(ssid)))
        throw new SoftApSubmitException(humanizeSubmitError('link_dropped'));
    }
  }

  /** A bike that joins a network may leave its own before it has answered. */
  async #verifySavedAfterDrop(ssid: string) {
    for (let attempt = 0; attempt < 4; attempt++) {
      await wait(this.clock, 800 + 400 * attempt);
      await this.binder.bind();
      if ((await this.listSaved()).includes(ssid)) return true;
    }
    return false;
  }

  async #ask(path: string): Promise<JsonMap | unknown[]> {
    const { statusCode, body } = await this.binder.http('GET', path);
    if (redirects.includes(statusCode)) {
      throw badState(
        `SoftAP ${path} redirected (${statusCode}). Stay on device hotspot (${hotspotName}) without captive-portal redirect.`,
      );
    }
    const reply = decodeBody(body, path);
    if (!isJsonMap(reply) && !Array.isArray(reply)) {
      throw badState(`SoftAP ${path} expected object or list, got ${typeof reply}`);
    }
    return reply;
  }
}

const badState = (text: string) => new Error(`Bad state: ${text}`);

function decodeBody(body: string, path: string): unknown {
  const text = body.trim();
  logDebug('SoftAP', path, preview(text));
  if (!text) throw badState(`SoftAP ${path} empty body`);
  if (/^<!doctype|<html/i.test(text)) {
    throw badState(
      `SoftAP ${path} got HTML instead of JSON. Confirm phone is on device hotspot and not redirected by captive portal.`,
    );
  }
  try {
    return JSON.parse(text);
  } catch (error) {
    throw badState(`SoftAP ${path} JSON parse failed: ${String(error)}; body=${preview(text)}`);
  }
}

function preview(text: string) {
  const line = text.replaceAll(/\s+/g, ' ').trim();
  return line.length > 180 ? `${line.slice(0, 180)}…` : line;
}

function asMap(reply: unknown) {
  if (isJsonMap(reply)) return reply;
  throw badState(`SoftAP /submit expected JSON object, got ${Array.isArray(reply) ? 'list' : typeof reply}`);
}

function scanResultOf(reply: JsonMap | unknown[]): SoftApScanResult {
  if (Array.isArray(reply)) return { support5g: false, aps: apsIn(reply) };
  const list = reply.aps ?? reply.AP ?? reply.wifi ?? [];
  if (!Array.isArray(list)) throw badState(`SoftAP /scan expected a list, got ${typeof list}`);
  const flag = reply.support_5g ?? reply.support5g ?? reply.support_5G;
  return { support5g: flag === 1 || textIn(flag) === 'true', aps: apsIn(list) };
}

/** Some bikes tell nothing but names. */
function apsIn(list: readonly unknown[]) {
  const named = list.map((entry) => (typeof entry === 'string' ? { ssid: entry } : entry));
  return mapsIn(named)
    .map(wifiNetworkFromJson)
    .filter(({ ssid }) => ssid !== '')
    .toSorted((one, other) => other.rssi - one.rssi);
}

/** The bike's words for what comes down to a network that it can't join */
const cannotJoin = /^$|failed to connect|timeout|link_dropped|无法连接|2\.4|5g/i;

function humanizeSubmitError(raw: string) {
  const text = raw.trim();
  if (cannotJoin.test(text)) return 'wifi_connect_failed';
  return /invalid ssid|无效/i.test(text) ? 'invalid_ssid' : text;
}
