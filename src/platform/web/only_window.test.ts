import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { onlyWindow } from './only_window';

const tell = vi.fn();
const page = Object.assign(new EventTarget(), { visibilityState: 'visible' });
beforeEach(() => {
  tell.mockClear();
  vi.useFakeTimers();
  vi.stubGlobal('BroadcastChannel', EventTarget);
  vi.stubGlobal('document', page);
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

type Request = (name: string, options: LockOptions, begin: () => unknown) => Promise<unknown>;
const give = (request: Request) => vi.stubGlobal('navigator', { locks: { request } });

test('who blocks all storage, and gets no locks either, is told of no other window', async () => {
  give(() => Promise.reject(new DOMException('Access is denied for this document.', 'SecurityError')));
  await onlyWindow(tell);
  await vi.advanceTimersByTimeAsync(1000);
  expect(tell).not.toHaveBeenCalled();
});

test('a window opened in the background waits until somebody looks at it, and is told of no other', async () => {
  // A page that the browser prepares for later gets no answer before.
  give(async (_name, _options, begin) => (page.visibilityState === 'hidden' ? new Promise(() => {}) : begin()));
  page.visibilityState = 'hidden';
  const begun = vi.fn();
  void onlyWindow(tell).then(begun);
  await vi.advanceTimersByTimeAsync(1000);
  expect([begun.mock.calls.length, tell.mock.calls.length]).toEqual([0, 0]);

  page.visibilityState = 'visible';
  page.dispatchEvent(new Event('visibilitychange'));
  await vi.advanceTimersByTimeAsync(1000);
  expect([begun.mock.calls.length, tell.mock.calls.length]).toEqual([1, 0]);
});
