import { safeAddress } from '../platform/safe_address';

/** Each has a number of two bytes. */
export const blockBytes = 16;
const mostBytes = 0x1_0000 * blockBytes;

interface Needs {
  fetch: typeof fetch;
  life: AbortSignal;
  /** From 0 to 1 */
  onProgress: (fraction: number) => void;
}

/**
 * Downloads firmware. Fails unless it comes from https or the app's own address, is as long as announced, and can be cut
 * into blocks: whatever a device is sent, it runs.
 */
export async function fetchFirmware(address: string, { fetch, life, onProgress }: Needs) {
  const response = await fetch(trusted(address), { signal: life, referrerPolicy: 'no-referrer' });
  if (response.url) trusted(response.url); // It may have been sent on to another.
  if (response.status !== 200 || !response.body) throw new Error(`Status ${response.status}`);
  const announced = Number(response.headers.get('content-length')) || undefined;

  let received = 0;
  const counted = new TransformStream<Uint8Array<ArrayBuffer>, Uint8Array<ArrayBuffer>>({
    transform(chunk, onward) {
      received += chunk.length;
      if (received > mostBytes) throw new Error('Too long for a device');
      if (announced) onProgress(Math.min(1, received / announced));
      onward.enqueue(chunk);
    },
  });
  const image = new Uint8Array(await new Response(response.body.pipeThrough(counted)).arrayBuffer());
  const isWhole = image.length > 0 && image.length % blockBytes === 0 && image.length === (announced ?? image.length);
  if (!isWhole) throw new Error(`${image.length} of ${announced} bytes`);
  return image;
}

function trusted(address: string) {
  const href = safeAddress(address);
  if (href?.startsWith('https:') || (href && new URL(href).origin === globalThis.location?.origin)) return href;
  throw new Error(`No firmware from ${address}`);
}
