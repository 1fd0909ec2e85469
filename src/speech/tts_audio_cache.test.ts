import { beforeEach, expect, test, vi } from 'vitest';
import { locale } from '../l10n/translate';
import { FakeClock } from '../platform/fake/clock';
import { MemoryDisk } from '../platform/fake/memory_disk';
import { MemoryFiles } from '../platform/fake/memory_files';
import { p0PriorityTexts, p0Texts, SystemCoachingTtsWarmup } from './system_coaching_tts';
import { TtsAudioCache, ttsCacheKeyFor } from './tts_audio_cache';

const wave = (bytes = 600) => new Blob(['RIFF----WAVE', new Uint8Array(bytes - 12)]);
const pathOf = (text: string) => `tts_cache/${ttsCacheKeyFor(text)}.wav`;

let clock: FakeClock;
let disk: MemoryDisk;
let files: MemoryFiles;
let made: string[];
const open = () => new TtsAudioCache({ disk, files, clock });
const synthesize = async (text: string) => {
  made.push(text);
  return text.startsWith('?') ? undefined : wave();
};

beforeEach(() => {
  clock = new FakeClock();
  disk = new MemoryDisk();
  files = new MemoryFiles();
  made = [];
});

test('a sound is made once, also across runs of the app', async () => {
  expect(ttsCacheKeyFor(' abc ')).toBe('8aaecf4ef489cfcbfc52bc655d88a27bd1917a093d93aaf15e7acc0bc78890b7');
  expect(await open().ensure(' 你好 ', synthesize)).toBe(pathOf('你好'));
  expect(await open().ensure('你好', synthesize)).toBe(pathOf('你好'));
  expect(await open().lookup('再见')).toBeUndefined();
  expect(made).toEqual(['你好']);
});

const damages: [string, () => unknown][] = [
  ['the file is gone', () => files.remove(pathOf('你好'))],
  ['the file was cut off', () => files.write(pathOf('你好'), wave(599))],
  ['the file cannot be read', () => vi.spyOn(files, 'read').mockRejectedValueOnce(new Error('damaged'))],
  ['it is no wave file', () => files.write(pathOf('你好'), new Blob([new Uint8Array(600)]))],
  ['it was spoken by another voice', () => change({ engineVersion: 'matcha@v0' })],
  ['it was spoken at another speed', () => change({ speed: 1.2 })],
  ['its record is unreadable', () => change({ sizeBytes: 'many' })],
];
function change(fields: object) {
  const key = ttsCacheKeyFor('你好');
  disk.written.set(key, { ...(disk.written.get(key) as object), ...fields });
}
test.each(damages)('a sound is made again when %s', async (_, damage) => {
  await open().ensure('你好', synthesize);
  await damage();
  const cache = open();
  expect(await cache.lookup('你好')).toBeUndefined();
  expect(disk.written.size).toBe(0);
  expect(await cache.ensure('你好', synthesize)).toBe(pathOf('你好'));
});

test('what was not heard for the longest time makes room', async () => {
  const cache = open();
  const big = async () => Object.defineProperty(wave(), 'size', { value: 100 * 2 ** 20 });
  files.write = async (path, content) => void files.content.set(path, content as File);
  for (const text of ['a', 'b']) {
    await cache.ensure(text, big);
    await clock.advance(1);
  }
  await cache.lookup('a');
  await clock.advance(1);
  await cache.ensure('c', big);
  expect([...files.content.keys()]).toEqual([pathOf('a'), pathOf('c')]);
});

test('a warm-up takes each line once, the urgent ones first, and can be cancelled', async () => {
  const life = new AbortController();
  const progress: string[] = [];
  const cache = open();
  await cache.ensure('known', synthesize);
  const result = await cache.ensureAll(['a', ' a ', '', '?', 'known', 'too late'], {
    synthesize,
    life: life.signal,
    priorityTexts: ['b'],
    onProgress: ({ done, total }) => {
      progress.push(`${done}/${total}`);
      if (done === 4) life.abort();
    },
  });
  expect(made).toEqual(['known', 'b', 'a', '?']);
  expect(progress).toEqual(['1/5', '2/5', '3/5', '4/5']);
  expect(result).toEqual({
    paths: new Map(['b', 'a', 'known'].map((text) => [text, pathOf(text)])),
    hits: 1,
    misses: 3,
    failed: 1,
  });
});

test("a full disk costs the cached sound, not the run's", async () => {
  files.write = () => Promise.reject(new Error('full'));
  expect(await open().ensureAll(['a', 'b'], { synthesize })).toMatchObject({ misses: 2, failed: 2 });
});

test("the system's own lines are made once, beginning with the first that may be needed", async () => {
  locale.value = 'en';
  expect(p0Texts()).toHaveLength(12);
  locale.value = 'zh-CN';
  const texts = p0Texts();
  expect(p0PriorityTexts()).toEqual([texts[0], texts[1], texts[4]]);

  const warmup = new SystemCoachingTtsWarmup(open());
  await warmup.ensureP0({ synthesize, life: AbortSignal.abort() }); // A screen that was left at once.
  await Promise.all([warmup.ensureP0({ synthesize }), warmup.ensureP0({ synthesize })]);
  expect(made).toEqual([...new Set([...p0PriorityTexts(), ...texts])]);
});

test('it tells what it holds, and can be emptied', async () => {
  await open().ensureAll(['一', '二'], { synthesize });
  const reading = vi.spyOn(files, 'read');
  const cache = open();
  expect(await cache.bytes()).toBe(1200);
  expect(reading).not.toHaveBeenCalled(); // After years there are thousands.
  await cache.clear();
  expect([await cache.bytes(), files.content.size, await open().lookup('一')]).toEqual([0, 0, undefined]);
});
