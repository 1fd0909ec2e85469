import { settings } from '../settings';
import type { PhoneWifi, SoftApNetworkChannel } from '../softap_network_channel';

/** The bike tries a network before it answers. */
const longestWaitMs = { GET: 5000, POST: 30_000 };

/** Without it, a page that came over https may not ask a device at home. */
const toTheNeighbourhood = { targetAddressSpace: 'local' };

/** A page's requests take whatever network the phone is in. */
export const webSoftApNetwork: SoftApNetworkChannel = {
  bindSoftApNetwork: async () => false,
  unbindNetwork: async () => {},
  scanNearbyWifi: async () => ({ ok: false, reason: 'no page may list networks' }),

  async softApHttp({ httpMethod: method, path, body }) {
    const signal = AbortSignal.timeout(longestWaitMs[method]);
    const request: RequestInit = { method, signal, redirect: 'manual', cache: 'no-store', credentials: 'omit' };
    if (body !== undefined) request.body = body;
    try {
      const response = await fetch(settings.bikePortal + path, { ...request, ...toTheNeighbourhood });
      // Which redirect it was, browsers keep to themselves.
      if (response.type === 'opaqueredirect') return { statusCode: 302, body: '' };
      return { statusCode: response.status, body: await response.text() };
    } catch (error) {
      throw new Error(signal.aborted ? 'timeout' : 'no connection', { cause: error });
    }
  },
};

export const webPhoneWifi: PhoneWifi = {
  canScan: false,
  portalAddress: settings.bikePortal,
  askForLocation: async () => true,
  openSettings: async () => false,
};
