import type { ClearableCache } from '../caches';

const name = 'pictures'; // The service worker fills it: see vite.config.ts.

/** Pictures from the web that were shown before. */
export const webPictureCache: ClearableCache = {
  async clear() {
    await caches.delete(name);
  },
};
