import { guarded } from './log';

/** Something kept only to spare a download or a calculation, so that it may go at any time. */
export interface ClearableCache {
  bytes(): Promise<number>;
  clear(): Promise<void>;
}

/** One whose code is fetched only when somebody wants to know or clear it. */
export const laterCache = (load: () => Promise<ClearableCache>): ClearableCache => ({
  bytes: async () => (await load()).bytes(),
  clear: async () => (await load()).clear(),
});

/** Whatever fills a cache adds it here, so that a person can see how much they hold and clear them all at once. */
export class Caches {
  readonly #caches = new Map<string, ClearableCache>();

  add(name: string, cache: ClearableCache) {
    this.#caches.set(name, cache);
  }

  async bytes() {
    const sizes = await this.#each((cache) => cache.bytes());
    return sizes.reduce<number>((sum, size) => sum + (size ?? 0), 0);
  }

  /** Gives the names of those that couldn't be cleared. */
  async clear(): Promise<string[]> {
    const areCleared = await this.#each(async (cache) => {
      await cache.clear();
      return true;
    });
    return [...this.#caches.keys()].filter((_, index) => !areCleared[index]);
  }

  /** One cache that fails doesn't keep the others from their turn. */
  #each<T>(task: (cache: ClearableCache) => Promise<T>) {
    return Promise.all(Array.from(this.#caches, ([name, cache]) => guarded(`cache ${name}`, () => task(cache))));
  }
}
