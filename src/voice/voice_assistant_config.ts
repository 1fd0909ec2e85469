import { locale } from '../l10n/translate';

export const voiceAssistantConfig = {
  firstConnectMs: 45_000,
  reconnectMs: 3000,
  mostReconnects: 5,
  reconnectDelayMs: 2000,
  longestReconnectDelayMs: 3000,
  analyzeMs: 45_000,
};

/** Who asks, and from where. */
export interface ConnectParams {
  readonly userToken: string;
  readonly clientId: string;
  readonly appVersion?: string | undefined;
  /** The address of a device that the person has bound. */
  readonly mac?: string | undefined;
}

/** The host may come with a scheme and a path; the connection is always encrypted. */
export function buildWsUrl(host: string, { userToken, clientId, appVersion, mac }: ConnectParams): string {
  const cleanHost = host
    .trim()
    .replace(/^https?:\/\//, '')
    .replace(/\/.*$/s, '');
  const query = {
    client: 'app',
    user_token: userToken,
    client_id: clientId,
    protocol_v: '1',
    ...(appVersion && { app_version: appVersion }),
    ...(mac && { mac }),
  };
  const pairs = Object.entries(query).map(([key, value]) => `${key}=${encodeURIComponent(value)}`);
  return `wss://${cleanHost}/ws?${pairs.join('&')}`;
}

/** The backend knows the app under this name on every phone. */
export function buildClientId(appId: string, version: string): string {
  return `${appId}-android-${version}`;
}

/** The coach as the AI is to play her. */
export function coachPersona() {
  return { coach: { name: locale.value === 'en' ? 'Vemi' : '小岚', role: '健身教练', gender: 'female' } };
}
