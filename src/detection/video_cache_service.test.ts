import { beforeEach, expect, test, vi } from 'vitest';
import { strToMd5 } from '../backend/signatures';
import { FakeClock } from '../platform/fake/clock';
import { MemoryFiles } from '../platform/fake/memory_files';
import { hashedWrite } from '../platform/hashed_write';
import { webFiles } from '../platform/web/files';
import { lessonVideo, VideoCacheService, type VideoCacheProgress } from './video_cache_service';

const url = 'https://videos.test/warm_up.mp4?token=1';
const content = 'picture by picture';
const size = content.length;
const md5 = strToMd5(content);
const pathOf = (key: string) => `video_cache/${strToMd5(key)}`;
const lesson = lessonVideo({ url, courseId: ' 12 ' });
const path = pathOf('course:12');

let files: MemoryFiles;
let clock: FakeClock;
let cache: VideoCacheService;
/** What the server answers. */
let serve: () => Response;
let life: AbortController;

beforeEach(() => {
  files = new MemoryFiles();
  clock = new FakeClock();
  life = new AbortController();
  serve = () => new Response(content, { headers: { 'content-length': String(size) } });
  vi.stubGlobal('fetch', async () => serve());
  cache = newCache();
});

const write = hashedWrite((at, stream) => files.write(at, stream));
const newCache = () => new VideoCacheService(files, write, clock);
const download = (video = lesson) => cache.getOrDownload(url, video, { life: life.signal });
const sideFile = async () => JSON.parse(await files.content.get(`${path}.json`)!.text());
const store = async (key: string, side: object | string | undefined) => {
  await files.write(`${pathOf(key)}.mp4`, new Blob([content]));
  const text = typeof side === 'string' ? side : JSON.stringify(side);
  if (side) await files.write(`${pathOf(key)}.json`, new Blob([text!]));
};

test('a video is downloaded once and then found without a connection', async () => {
  const progress: VideoCacheProgress[] = [];
  const options = { life: life.signal, onProgress: (step: VideoCacheProgress) => progress.push(step) };
  const file = { path: `${path}.mp4`, md5, size };
  const loading = [cache.getOrDownload(url, lesson, options), cache.getOrDownload(url, lesson, options)];
  expect(await Promise.all(loading)).toEqual([
    { ok: true, data: { ...file, fromCache: false } },
    { ok: true, data: { ...file, fromCache: true } },
  ]);
  expect(progress).toEqual([
    { received: size, total: size, fromCache: false },
    { received: size, total: size, fromCache: true },
  ]);
  const { cachedAt, lastAccessedAt, ...side } = await sideFile();
  expect(side).toEqual({
    cacheKey: 'course:12',
    sourceUrl: url,
    downloadUrl: url,
    contentMd5: md5,
    md5,
    size,
  });
  expect(lastAccessedAt).toBe(cachedAt);

  vi.stubGlobal('fetch', undefined);
  cache = newCache();
  expect(await download()).toEqual({ ok: true, data: { ...file, fromCache: true } });
});

test('progress comes at most five times a second', async () => {
  const received: number[] = [];
  const stream = new ReadableStream({
    async pull(controller) {
      controller.enqueue(new Uint8Array(10));
      await clock.advance(50);
      if (clock.now() - begin >= 1000) controller.close();
    },
  });
  const begin = clock.now();
  serve = () => new Response(stream);
  await cache.getOrDownload(url, lesson, { life: life.signal, onProgress: (step) => received.push(step.received) });
  expect(received.length).toBeGreaterThan(3);
  expect(received.length).toBeLessThanOrEqual(6);
});

const answer = (body: string, init?: ResponseInit) => () => new Response(body, init);

/** A part arrives, then this happens. */
const brokenOff = (reason: unknown) => () => {
  const part = new ReadableStream({
    pull(controller) {
      controller.enqueue(new Uint8Array(10));
      controller.error(reason);
    },
  });
  return new Response(part);
};

const noConnection = () => {
  throw new TypeError('Failed to fetch');
};

const givenUp = () => {
  life.abort();
  return brokenOff(life.signal.reason)();
};

test.each([
  ['the file is gone from the server', 'refused', answer('', { status: 404 })],
  ['a login page came instead', 'refused', answer('<p>', { headers: { 'content-type': 'text/html' } })],
  ['the server says no in its own way', 'refused', answer('{}', { headers: { 'content-type': 'application/json' } })],
  ['there is no connection', 'connectionLost', noConnection],
  ['the connection is cut', 'connectionLost', brokenOff(new TypeError('network error'))],
  ['it is shorter than announced', 'connectionLost', answer(content, { headers: { 'content-length': '99' } })],
  ['it is empty', 'connectionLost', answer('')],
  ['the storage is full', 'storageFull', brokenOff(new DOMException('', 'QuotaExceededError'))],
  ['it is given up on the way', 'cancelled', givenUp],
])('%s: %s, and nothing is kept or lost', async (_, why, happen) => {
  await store('other', { size });
  serve = happen;
  const failure = { ok: false, why, message: expect.stringMatching(/./) };
  expect(await download()).toEqual(failure);
  expect([...files.content.keys()]).toEqual([`${pathOf('other')}.mp4`, `${pathOf('other')}.json`]);
});

test('a video is kept under the MD5 that the server names, right or wrong, until that changes', async () => {
  const named = (expectedMd5: string) => download({ ...lesson, expectedMd5 });
  expect(await named(' ABC')).toMatchObject({ ok: true, data: { md5, fromCache: false } });
  expect(await named('abc')).toMatchObject({ ok: true, data: { md5, fromCache: true } });
  expect(await named('def')).toMatchObject({ ok: true, data: { fromCache: false } });
});

test('only web addresses are downloaded', async () => {
  expect(await cache.getOrDownload('content://1', lesson, { life: life.signal })).toMatchObject({
    why: 'invalidAddress',
  });
});

test.each<[string, boolean, object | string | undefined, string?]>([
  ['the expected MD5 in other letters', true, { contentMd5: md5.toUpperCase(), size }, md5],
  ['an old side file with the MD5 of the file alone', true, { md5 }, md5],
  ['another MD5', false, { contentMd5: 'abc', sourceUrl: url, size }, md5],
  ['no MD5 to compare with', false, { sourceUrl: url, md5: '', size }, md5],
  ['an address signed anew', true, { sourceUrl: 'https://videos.test/warm_up.mp4?Token=2&x-oss-date=3#t=1', size: 0 }],
  ['another address', false, { sourceUrl: 'https://videos.test/squats.mp4?token=1' }],
  ['another size', false, { sourceUrl: url, size: size - 1 }],
  ['a size that is none', false, { sourceUrl: url, size: String(size) }],
  ['an unreadable side file', false, '{"sourceUrl": '],
  ['no side file', false, undefined],
])('%s: %s', async (_, isKept, side, expectedMd5) => {
  await store('course:12', side);
  const found = await cache.tryGetCached({ ...lesson, expectedMd5 });
  expect(!!found).toBe(isKept);
  expect(files.content.size).toBe(isKept ? 2 : 0);
});

test('a video stays when its side file is written anew while it is read', async () => {
  await download();
  const side = files.content.get(`${path}.json`)!;
  vi.spyOn(side, 'text').mockRejectedValue(new DOMException('', 'NotReadableError'));
  vi.spyOn(files, 'read').mockImplementation(async (at) => {
    const file = files.content.get(at);
    if (file === side) files.content.set(at, new File([await side.slice().text()], side.name));
    return file;
  });
  expect(await cache.tryGetCached(lesson)).toMatchObject({ path: `${path}.mp4` });
});

test('an address counts as the same once it is signed, however its other parameters are written', async () => {
  const sourceUrl = 'https://videos.test/warm_up.mp4?name=leg%20day~1';
  await store('legs', { sourceUrl, size });
  expect(await cache.tryGetCached({ cacheKey: 'legs', sourceUrl: `${sourceUrl}&token=1` })).toBeDefined();
});

test('a video of unknown origin serves whoever asks for nothing certain', async () => {
  await store('course:12', undefined);
  expect(await cache.tryGetCached({ cacheKey: 'course:12' })).toMatchObject({ md5: '', fromCache: true });
  expect(await sideFile()).toMatchObject({ cacheKey: 'course:12', md5: '', size });
});

test('a video that was kept under its address moves to its course', async () => {
  await store(url, { cacheKey: url, sourceUrl: url, md5, size, note: 'kept' });
  const file = { path: `${path}.mp4`, md5, size, fromCache: true };
  expect(await cache.tryGetCached(lesson)).toEqual(file);
  expect(await cache.tryGetCached({ ...lesson, legacyKey: '' })).toEqual(file);
  expect([...files.content.keys()].sort()).toEqual([`${path}.json`, `${path}.mp4`]);
  expect(await sideFile()).toMatchObject({ cacheKey: 'course:12', note: 'kept' });
});

test('a move that fails gives the file where it stands, and never one that is gone', async () => {
  await store(url, { sourceUrl: url, md5, size });
  const rename = vi.spyOn(files, 'rename').mockRejectedValueOnce(new Error('locked'));
  expect(await cache.tryGetCached(lesson)).toMatchObject({ path: `${pathOf(url)}.mp4` });

  rename.mockImplementationOnce(async (from) => files.remove(from));
  expect(await cache.tryGetCached(lesson)).toBeUndefined();
});

test('the videos that were not watched for the longest time make room, but never the last 32', async () => {
  for (let day = 10; day < 43; day++) await store(String(day), { size, lastAccessedAt: `20${day}-01-01T00:00:00.000` });
  files.free = 0;
  await download();
  const kept = (key: string) => files.content.has(`${pathOf(key)}.mp4`);
  expect([kept('10'), kept('11'), kept('12')]).toEqual([false, false, true]);
  expect(files.content.size).toBe(2 * 32);

  files.free = 9 * 2 ** 30;
  await store('43', { size });
  await download(lessonVideo({ url }));
  expect(files.content.size).toBe(2 * 34);
});

test('videos also make room where the browser tells everybody of ten free gigabytes', async () => {
  const gibibyte = 2 ** 30;
  const storage = { estimate: async () => ({ usage: 20 * gibibyte, quota: 30 * gibibyte }) };
  vi.stubGlobal('navigator', { storage });
  files.freeBytes = webFiles.freeBytes;
  for (let day = 10; day < 50; day++) {
    await store(String(day), { lastAccessedAt: `20${day}-01-01T00:00:00.000` });
    Object.defineProperty(files.content.get(`${pathOf(String(day))}.mp4`), 'size', { value: gibibyte / 2 });
  }
  await download();
  const kept = Array.from({ length: 40 }, (_, index) => files.content.has(`${pathOf(String(10 + index))}.mp4`));
  expect(kept.indexOf(true)).toBe(9); // The rest and the new one are 16 GiB.
});

test('a download that finds no room gets some, though the browser said that there was plenty', async () => {
  for (let day = 10; day < 43; day++) await store(String(day), { size, lastAccessedAt: `20${day}-01-01T00:00:00.000` });
  const answers = [brokenOff(new DOMException('', 'QuotaExceededError')), serve];
  serve = () => answers.shift()!();
  expect(await download()).toMatchObject({ ok: true });
  expect(files.content.has(`${pathOf('10')}.mp4`)).toBe(false);
  expect(files.content.size).toBe(2 * 33);
});

test('clearing and clean-up take what was left behind and spare a download that is under way', async () => {
  await files.write('video_cache/old.mp4.download', new Blob(['x']));
  await store('other', { size });
  let go = () => {};
  const writing = new Promise<void>((resolve) => (go = resolve));
  vi.spyOn(files, 'write').mockImplementationOnce(async (at, stream) => {
    files.content.set(at, new File([await new Response(stream as ReadableStream).blob()], 'video'));
    await writing;
  });
  const first = download();
  await vi.waitFor(() => expect(files.content.has(`${path}.mp4.download`)).toBe(true));
  const impatient = new AbortController();
  const waiting = cache.getOrDownload(url, lesson, { life: impatient.signal });
  impatient.abort();
  expect(await waiting).toMatchObject({ why: 'cancelled' });
  expect(await cache.getOrDownload(url, lessonVideo({ url }), { life: life.signal })).toMatchObject({ ok: true });
  await cache.clear();
  expect([...files.content.keys()]).toEqual([`${path}.mp4.download`]);
  go();
  expect(await first).toMatchObject({ ok: true });
});
