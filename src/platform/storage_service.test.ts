import { forceCloseDatabase } from 'fake-indexeddb';
import 'fake-indexeddb/auto';
import { expect, test, vi } from 'vitest';
import * as z from 'zod/mini';
import { MemoryDisk } from './fake/memory_disk';
import { StorageService } from './storage_service';
import { answerTo } from './web/database';
import { indexedDb } from './web/disk';

/** As the browser's own: its entries are its properties. */
class Copies {
  [key: string]: unknown;
  getItem(key: string) {
    return this[key] ?? null;
  }
  setItem(key: string, text: string) {
    this[key] = text;
  }
  removeItem(key: string) {
    delete this[key];
  }
}
Object.assign(globalThis, { localStorage: new Copies() });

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

test('a value that the browser can no longer read comes from its copy, or leaves the others readable', async () => {
  const storage = await StorageService.open(indexedDb('damaged'));
  await Promise.all([
    storage.save('TODAY_STEPS', 3),
    storage.save('LAST_STEP_DATE', 'today'),
    storage.save('TEST', 'x'),
  ]);
  localStorage.removeItem('damaged/TEST');
  localStorage.setItem('damaged/LOGIN_RESPONSE', '"of somebody who has logged out"');

  vi.spyOn(console, 'error').mockReturnValue();
  const damage = new DOMException('Failed to read large IndexedDB value', 'DataError');
  const { get } = IDBObjectStore.prototype;
  vi.spyOn(IDBObjectStore.prototype, 'getAll').mockImplementation(() => {
    throw damage;
  });
  vi.spyOn(IDBObjectStore.prototype, 'get').mockImplementation(function (this: IDBObjectStore, key) {
    if (key !== 'TODAY_STEPS') throw damage;
    return get.call(this, key);
  });
  const next = await StorageService.open(indexedDb('damaged'));
  vi.restoreAllMocks();

  expect([
    next.get('TODAY_STEPS', z.number()),
    next.get('LAST_STEP_DATE', z.string()),
    next.get('TEST', z.string()),
    localStorage.getItem('damaged/LOGIN_RESPONSE'),
  ]).toEqual([3, 'today', undefined, null]);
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

test.each([
  [
    'the browser deletes on a full disk is back',
    false,
    { LAST_STEP_DATE: 'today', TODAY_STEPS: 3, LAST_TOTAL_STEPS: 9 },
  ],
  ['a person deletes with the site’s data stays away', true, { LAST_TOTAL_STEPS: 9 }],
])('what %s when the next value is written', async (name, isPerson, expected) => {
  const used = vi.spyOn(IDBDatabase.prototype, 'transaction');
  await (await StorageService.open(indexedDb(name))).save('LAST_STEP_DATE', 'today');
  const storage = await StorageService.open(indexedDb(name));
  await Promise.all([storage.save('TODAY_STEPS', 3), storage.save('TEST', 'x')]);
  await storage.removeKey('TEST');
  for (const connection of new Set(used.mock.contexts)) forceCloseDatabase(connection as never);
  vi.restoreAllMocks();
  await answerTo(indexedDB.deleteDatabase(name));
  if (isPerson) Object.assign(globalThis, { localStorage: new Copies() });

  await storage.save('LAST_TOTAL_STEPS', 9);
  expect(Object.fromEntries(await indexedDb(name).readAll())).toEqual(expected);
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

test('what a full disk refuses is written as soon as there is room again, as it is by then', async () => {
  vi.useFakeTimers();
  const disk = new MemoryDisk();
  const storage = await StorageService.open(disk);
  await storage.save('LOGIN_RESPONSE', 'first');
  vi.spyOn(console, 'error').mockReturnValue();
  const { write } = disk;
  let room = 0;
  vi.spyOn(disk, 'write').mockImplementation(async (changes) => {
    if (JSON.stringify(changes).length > room) throw new DOMException('', 'QuotaExceededError');
    return write.call(disk, changes);
  });
  void storage.save('unsent_reports', 'x'.repeat(200));
  void storage.removeKey('LOGIN_RESPONSE');
  void storage.save('TODAY_STEPS', 3);
  await vi.advanceTimersByTimeAsync(6000);
  void storage.save('TODAY_STEPS', 4);
  room = 100; // Not yet for the long one, which must not hold the others back.
  await vi.advanceTimersByTimeAsync(6000);
  vi.useRealTimers();
  expect(Object.fromEntries(disk.written)).toEqual({ TODAY_STEPS: 4 });
});
