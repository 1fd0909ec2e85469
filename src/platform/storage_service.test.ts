import { forceCloseDatabase } from 'fake-indexeddb';
import 'fake-indexeddb/auto';
import { expect, test, vi } from 'vitest';
import * as z from 'zod/mini';
import { MemoryDisk } from './fake/memory_disk';
import { StorageService } from './storage_service';
import { indexedDb } from './web/disk';

test('values are there at once and after a restart, the last one written wins', async () => {
  const storage = await StorageService.open(indexedDb('order'));
  const writes = [1, 2, 3].map((steps) => storage.save('TODAY_STEPS', steps));
  writes.push(storage.saveObj('DEVICE_LIST', [{ id: 4 }]), storage.save('TEST', 'x'), storage.removeKey('TEST'));
  expect(storage.get('TODAY_STEPS', z.number())).toBe(3);

  await Promise.all(writes);
  const next = await StorageService.open(indexedDb('order'));
  expect([
    next.get('TODAY_STEPS', z.number()),
    next.getObj('DEVICE_LIST', z.array(z.object({ id: z.number() }))),
    next.get('TEST', z.string()),
  ]).toEqual([3, [{ id: 4 }], undefined]);
});

test('one value that the browser can no longer read leaves the others readable', async () => {
  const storage = await StorageService.open(indexedDb('damaged'));
  await Promise.all([storage.save('TODAY_STEPS', 3), storage.save('LAST_STEP_DATE', 'damaged')]);

  vi.spyOn(console, 'error').mockReturnValue();
  const damage = new DOMException('Failed to read large IndexedDB value', 'DataError');
  const { get } = IDBObjectStore.prototype;
  vi.spyOn(IDBObjectStore.prototype, 'getAll').mockImplementation(() => {
    throw damage;
  });
  vi.spyOn(IDBObjectStore.prototype, 'get').mockImplementation(function (this: IDBObjectStore, key) {
    if (key === 'LAST_STEP_DATE') throw damage;
    return get.call(this, key);
  });
  const next = await StorageService.open(indexedDb('damaged'));
  vi.restoreAllMocks();

  expect([next.get('TODAY_STEPS', z.number()), next.get('LAST_STEP_DATE', z.string())]).toEqual([3, undefined]);
});

test('what is written while the browser closes the database is kept, though nothing else is written after it', async () => {
  const storage = await StorageService.open(indexedDb('closed'));
  vi.spyOn(IDBTransaction.prototype, 'commit').mockImplementationOnce(function (this: IDBTransaction) {
    this.oncomplete = this.onabort = null; // Chromium never answers it.
    this.abort();
    forceCloseDatabase(this.db as never);
  });
  await storage.save('TODAY_STEPS', 3);
  vi.restoreAllMocks();
  const next = await StorageService.open(indexedDb('closed'));
  expect(next.get('TODAY_STEPS', z.number())).toBe(3);
});

test('a database that closes while it is read gives all it holds, not nothing', async () => {
  await (await StorageService.open(indexedDb('closing'))).save('TODAY_STEPS', 3);
  vi.spyOn(console, 'error').mockReturnValue();
  vi.spyOn(IDBObjectStore.prototype, 'getAll').mockImplementationOnce(function (this: IDBObjectStore) {
    this.transaction.db.close();
    throw new DOMException('The database connection is closing', 'InvalidStateError');
  });
  const next = await StorageService.open(indexedDb('closing'));
  vi.restoreAllMocks();
  expect(next.get('TODAY_STEPS', z.number())).toBe(3);
});

test('a window in which the browser answers nothing more is left for a frame', async () => {
  await (await StorageService.open(indexedDb('mute'))).save('TODAY_STEPS', 3);
  const frame = { contentWindow: { indexedDB } };
  vi.stubGlobal('document', { createElement: () => frame, documentElement: { append: () => {} } });
  const open = vi
    .fn(() => ({}) as IDBOpenDBRequest)
    .mockImplementationOnce(() => {
      const request = { error: new DOMException('The connection was closed.', 'AbortError') } as IDBOpenDBRequest;
      setTimeout(() => request.onerror!(new Event('error')));
      return request;
    });
  vi.stubGlobal('indexedDB', { open });
  const [next, others] = await Promise.all([indexedDb('mute'), indexedDb('others')].map(StorageService.open));
  vi.unstubAllGlobals();
  expect([next!.get('TODAY_STEPS', z.number()), others!.get('TODAY_STEPS', z.number())]).toEqual([3, undefined]);

  // Chromium does answer in the end. What was to be done then is done already, and may be outdated.
  const late = { transaction: vi.fn(), close: vi.fn() };
  const request: IDBOpenDBRequest = open.mock.results[1]!.value;
  Object.assign(request, { result: late }).onsuccess!(new Event('success'));
  await vi.waitFor(() => expect(late.close).toHaveBeenCalled());
  expect(late.transaction).not.toHaveBeenCalled();
});

test('a write that fails leaves no connection behind: on a full disk there would soon be thousands', async () => {
  const storage = await StorageService.open(indexedDb('refusing'));
  vi.spyOn(console, 'error').mockReturnValue();
  await storage.save('TODAY_STEPS', (() => {}) as never);
  const removal = indexedDB.deleteDatabase('refusing'); // Waits for all connections.
  await new Promise((resolve, reject) => Object.assign(removal, { onsuccess: resolve, onblocked: reject }));
});

test('what a full disk refuses is written once there is room again, as it is by then', async () => {
  const disk = new MemoryDisk();
  const storage = await StorageService.open(disk);
  vi.spyOn(console, 'error').mockReturnValue();
  const write = vi.spyOn(disk, 'write').mockRejectedValue(new DOMException('', 'QuotaExceededError'));
  await Promise.all([storage.save('TODAY_STEPS', 3), storage.save('LAST_TOTAL_STEPS', 9)]);
  await storage.save('TODAY_STEPS', 4);
  write.mockRestore();
  await storage.save('TEST', 'x');
  expect(Object.fromEntries(disk.written)).toEqual({ TODAY_STEPS: 4, LAST_TOTAL_STEPS: 9, TEST: 'x' });
});
