/**
 * The service worker keeps what passes through it under `/engines/`, but on the first visit it comes too late: this
 * keeps what it missed, so that the next training works without a connection.
 */
export async function keepOffline(addresses: string[]) {
  if (import.meta.env.DEV) return; // Work in progress has no service worker.
  const kept = await caches.open('engines');
  for (const address of addresses) {
    if (!(await kept.match(address))) await kept.add(address);
  }
}
