import { expect, test, vi } from 'vitest';
import { Caches } from './caches';

test('a cache that fails keeps none of the others from being cleared', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  const caches = new Caches();
  const clear = vi.fn(async () => {});
  const fail = () => Promise.reject(new Error('disk'));
  caches.add('videos', { clear });
  caches.add('damaged', { clear: fail });
  caches.add('voice', { clear });

  expect(await caches.clear()).toEqual(['damaged']);
  expect(clear).toHaveBeenCalledTimes(2);
});
