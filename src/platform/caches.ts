import { guarded } from './log';

/** Something kept only to spare a download or a calculation, so that it may go at any time. */
export interface ClearableCache {
  clear(): Promise<void>;
}

/** One whose code is fetched only when somebody clears it. */
export const laterCache = (load: () => Promise<ClearableCache>): ClearableCache => ({
  clear: async () => (await load()).clear(),
});

/** Whatever fills a cache adds it here, so that a person can clear them all at once. */
export class Caches {
  readonly #caches = new Map<string, ClearableCache>();

  add(name: string, cache: ClearableCache) {
    this.#caches.set(name, cache);
  }

  /** Gives the names of those that couldn't be cleared. */
  async clear(): Promise<string[]> {
    const clearing = Array.from(this.#caches, ([name, cache]) =>
      guarded(`cache ${name}`, async () => {
        await cache.clear();
        return true;
      }),
    );
    const areCleared = await Promise.all(clearing);
    return [...this.#caches.keys()].filter((_, index) => !areCleared[index]);
  }
}
