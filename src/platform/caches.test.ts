import { expect, test, vi } from 'vitest';
import { Caches } from './caches';

test('a cache that fails keeps none of the others from being counted and cleared', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  const caches = new Caches();
  const clear = vi.fn(async () => {});
  const fail = () => Promise.reject(new Error('disk'));
  caches.add('videos', { bytes: async () => 300, clear });
  caches.add('damaged', { bytes: fail, clear: fail });
  caches.add('voice', { bytes: async () => 20, clear });

  expect(await caches.bytes()).toBe(320);
  expect(await caches.clear()).toEqual(['damaged']);
  expect(clear).toHaveBeenCalledTimes(2);
});
