import { expect, test, vi } from 'vitest';
import { webMediaKeys } from './media_keys';

test('a page that closes late leaves the keys to the next one', () => {
  const handlers: Partial<Record<MediaSessionAction, MediaSessionActionHandler | null>> = {};
  const setActionHandler: MediaSession['setActionHandler'] = (key, handler) => (handlers[key] = handler);
  vi.stubGlobal('navigator', { mediaSession: { setActionHandler } });
  const next = { pause() {}, play() {} };
  const endFirst = webMediaKeys.take({ pause() {}, play() {} });
  const endNext = webMediaKeys.take(next);
  endFirst();
  expect(handlers).toEqual({ ...next, stop: next.pause });
  endNext();
  expect(handlers).toEqual({ pause: null, stop: null, play: null });
});
