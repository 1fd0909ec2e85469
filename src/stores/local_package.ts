import type { Files } from '../platform/files';

const smallestBytes = 1_048_576;
/** A package about which nothing is known must at least be this long. */
const plausibleBytes = 10_485_760;

/** Beside the package stands where it came from and how long it is. */
export const metaPathFor = (path: string) => `${path}.meta`;
export const metaText = (address: string, bytes: number) => `url=${address}\nsize=${bytes}\n`;

/** Whether the package from that address is on the phone already, and whole. */
export async function isLocalPackageReady(
  { files, fetch }: { files: Pick<Files, 'read'>; fetch: typeof globalThis.fetch },
  path: string,
  address: string,
) {
  try {
    const length = (await files.read(path))?.size ?? 0;
    if (length < smallestBytes) return false;

    const meta = (await (await files.read(metaPathFor(path)))?.text()) ?? '';
    const url = lastEntry(meta, 'url=');
    const size = Number.parseInt(lastEntry(meta, 'size=') ?? '', 10);
    if (url !== undefined && url !== address) return false;
    if (!Number.isNaN(size) && size !== length) return false;
    if (url !== undefined && !Number.isNaN(size)) return true;

    const announced = await remoteContentLength(fetch, address);
    return announced > 0 ? announced === length : length > plausibleBytes;
  } catch {
    return false;
  }
}

const lastEntry = (meta: string, name: string) =>
  meta
    .split('\n')
    .findLast((line) => line.startsWith(name))
    ?.slice(name.length)
    .trim();

async function remoteContentLength(fetch: typeof globalThis.fetch, address: string) {
  try {
    const { ok, headers } = await fetch(address, { method: 'HEAD', referrerPolicy: 'no-referrer' });
    return ok ? Number.parseInt(headers.get('content-length') ?? '', 10) || 0 : 0;
  } catch {
    return 0;
  }
}
