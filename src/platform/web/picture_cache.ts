import type { ClearableCache } from '../caches';

const name = 'pictures'; // The service worker fills it: see vite.config.ts.

/** Pictures from the web that were shown before. */
export const webPictureCache: ClearableCache = {
  async bytes() {
    const cache = await caches.open(name);
    const pictures = await Promise.all((await cache.keys()).map((key) => cache.match(key)));
    const blobs = await Promise.all(pictures.map((picture) => picture?.blob()));
    return blobs.reduce((sum, blob) => sum + (blob?.size ?? 0), 0);
  },
  async clear() {
    await caches.delete(name);
  },
};
