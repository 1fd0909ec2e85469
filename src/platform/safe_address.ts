/**
 * The whole address if it leads to the web, else undefined. Addresses that come from outside are opened only through
 * this: `javascript:` would run in the app's name.
 */
export function safeAddress(address: string): string | undefined {
  const base = globalThis.location?.origin;
  if (!address.trim() || !URL.canParse(address, base)) return undefined;
  const { protocol, href } = new URL(address, base);
  return protocol === 'https:' || protocol === 'http:' ? href : undefined;
}

/** Plain http could be altered on its way. Only what comes from this very machine may do without encryption. */
export const encrypted = (address: string) =>
  address.replace(/^http:(?!\/\/(?:localhost|127\.0\.0\.1)(?:[:/]|$))/i, 'https:');

/**
 * For what is fetched or framed: an app that came over https may load nothing over plain http. For pictures, sounds and
 * videos, browsers turn to https by themselves.
 */
export const loadable = (address: string) =>
  globalThis.location?.protocol === 'https:' ? encrypted(address) : address;
