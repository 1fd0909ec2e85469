import { guarded } from './log';

/** Something kept only to spare a download or a calculation, so that it may go at any time. */
export interface ClearableCache {
  bytes(): Promise<number>;
  clear(): Promise<void>;
}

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

  async clear() {
    await this.#each((cache) => cache.clear());
  }

  /** One cache that fails doesn't keep the others from their turn. */
  #each<T>(task: (cache: ClearableCache) => Promise<T>) {
    return Promise.all(Array.from(this.#caches, ([name, cache]) => guarded(`cache ${name}`, () => task(cache))));
  }
}
