import type { OldCache } from '../old_cache';

/** The previous version never ran in a browser. */
export const webOldCache: OldCache = {
  init: async () => null,
  get: async () => null,
};
