import { expect, test, vi } from 'vitest';
import { FakeClock } from '../platform/fake/clock';
import { MemoryFiles } from '../platform/fake/memory_files';
import { MatchaTtsAssetLoader } from './matcha_tts_asset_loader';

const headersFor = { whole: { 'content-length': '5' }, packed: { 'content-length': '3', 'content-encoding': 'gzip' } };

function setUp() {
  const files = new MemoryFiles();
  const server = { answer: () => new Response('voice', { headers: headersFor.whole }), requests: 0 };
  const clock = new FakeClock();
  const loader = new MatchaTtsAssetLoader(files, clock, {
    fetch: async () => (server.requests++, server.answer()),
    minimumBytes: () => 5,
  });
  return { files, server, loader, clock };
}

test('the voice is fetched once and then lies on the phone', async () => {
  const { files, server, loader } = setUp();
  expect(await loader.stored()).toBeUndefined();

  const voice = (await loader.ensureReady())!;
  expect(Object.keys(voice)).toHaveLength(13);
  expect(await voice['espeak-ng-data/lang/gmw/en-US']!.text()).toBe('voice');
  expect([...files.content.keys()].filter((path) => path.endsWith('.part'))).toEqual([]);

  await files.write('tts/matcha-icefall-zh-en/tokens.txt', new Blob(['cut']));
  expect(await loader.stored()).toBeUndefined();
  await loader.ensureReady();
  expect(server.requests).toBe(14);
});

test('a file that was being written when the app ended is fetched again', async () => {
  const { files, server, loader } = setUp();
  const write = files.write.bind(files);
  files.write = async (path) => {
    await write(path, new Blob(['voice, but only half of it']));
    return new Promise(() => {}); // Here the phone's battery is empty.
  };
  void loader.ensureReady();
  await vi.waitFor(() => expect(files.content.size).toBe(1), { interval: 1 });

  files.write = write;
  const voice = (await loader.ensureReady())!;
  expect(await voice['model-steps-3.onnx']!.text()).toBe('voice');
  expect([server.requests, files.content.size]).toEqual([14, 13]);
});

test.each([
  ['a missing file', () => new Response('', { status: 404 })],
  ["the server's start page", () => new Response('<!doctype html>', { headers: { 'content-type': 'text/html' } })],
])('%s says that the app has no voice, unless other files of it are there', async (_, answer) => {
  const { files, server, loader } = setUp();
  server.answer = answer;
  expect(await loader.ensureReady()).toBeUndefined();

  await files.write('tts/matcha-icefall-zh-en/model-steps-3.onnx', new Blob(['voice']));
  await expect(loader.ensureReady()).rejects.toThrow('Matcha TTS 资源缺失: assets/tts/');
});

test.each([
  ['cut off on its way', () => new Response('voice', { headers: { 'content-length': '6' } })],
  ['too short', () => new Response('voic')],
])('a file that is %s leaves nothing behind, and is fetched again', async (_, answer) => {
  const { files, server, loader } = setUp();
  server.answer = answer;
  await expect(loader.ensureReady()).rejects.toThrow('model-steps-3.onnx');
  expect(files.content.size).toBe(0);

  server.answer = () => new Response('voice', { headers: headersFor.packed });
  await expect(loader.ensureReady()).resolves.toBeDefined();
});

test('a full phone is left alone for a week', async () => {
  const { files, server, loader, clock } = setUp();
  files.free = 13 * 5;
  expect([await loader.ensureReady(), server.requests]).toEqual([undefined, 0]);

  files.free = 10 ** 10; // What the browser says.
  const write = files.write.bind(files);
  files.write = async (path, content) => {
    if (path.endsWith('.part')) throw new DOMException('full', 'QuotaExceededError');
    return write(path, content);
  };
  await expect(loader.ensureReady()).rejects.toThrow('model-steps-3.onnx');
  expect([await loader.ensureReady(), server.requests]).toEqual([undefined, 1]);

  files.write = write;
  await clock.advance(7 * 86_400_000);
  expect(await loader.ensureReady()).toBeDefined();
});
