import { expect, test, vi } from 'vitest';
import { FakeAudioPlayer } from '../platform/fake/audio_player';
import { FakeClock } from '../platform/fake/clock';
import { MemoryFiles } from '../platform/fake/memory_files';
import type { SpeechListener } from './coaching_speech_backend';
import type { MatchaTtsAssetLoader, VoiceFiles } from './matcha_tts_asset_loader';
import type { MatchaTtsIsolateEngine } from './matcha_tts_isolate_engine';
import { SherpaMatchaTtsService } from './sherpa_matcha_tts_service';

/** The engine answers when a test says so; each sound is a blob of its text. */
function setUp({ hasVoice = true, isReady = true, isSlow = false, systemLanguages = '' } = {}) {
  const clock = new FakeClock();
  const player = new FakeAudioPlayer();
  const files = new MemoryFiles();
  const said: string[] = [];
  const released = vi.fn(async () => {});
  const session = { ensurePlaybackOnSpeaker: async () => {}, release: released };
  let finishStart = (_isReady: boolean) => {};
  let finishLine = () => {};
  const engine = {
    ready: isReady,
    ensureStarted: () =>
      new Promise<boolean>((resolve) => {
        finishStart = (value) => resolve((engine.ready = value));
      }),
    generateToWaveFile: async (text: string) => {
      if (isSlow) await new Promise<void>((resolve) => (finishLine = resolve));
      return new Blob([text]);
    },
    dispose: () => {},
  };
  const voice = async (): Promise<VoiceFiles | undefined> => (hasVoice ? {} : undefined);
  const assets = { stored: voice, ensureReady: voice };
  const service = new SherpaMatchaTtsService({
    assets: assets as MatchaTtsAssetLoader,
    engine: engine as unknown as MatchaTtsIsolateEngine,
    systemVoice: {
      canSpeak: (language) => systemLanguages.includes(language),
      speak: async (text) => void said.push(text),
    },
    player,
    session,
    files,
    clock,
  });
  const heard = () => Promise.all(player.played.map((sound) => (sound as Blob).text()));
  return {
    service,
    assets,
    clock,
    player,
    session,
    files,
    heard,
    said,
    released,
    finishStart: (value: boolean) => finishStart(value),
    finishLine: () => finishLine(),
  };
}

/** Notes the calls of a listener, with the tokens 1, 2, 3 … */
function listener() {
  const calls: (string | number | undefined)[] = [];
  let token = 0;
  return {
    calls,
    onPlaybackStart: () => (calls.push('start'), ++token),
    onSpeakComplete: (received?: number) => void calls.push(received),
  };
}

const settled = () => new Promise((resolve) => setImmediate(resolve));

test('a line is heard to its end, and other sound comes back afterwards', async () => {
  const { service, player, heard, released } = setUp();
  const screen = listener();
  const line = service.speak(' 你好 ', screen);
  await settled();
  expect([await heard(), player.volume, screen.calls]).toEqual([['你好'], 0.8, ['start']]);

  player.end();
  expect(await line).toBe('played');
  expect(screen.calls).toEqual(['start', 1]);
  expect(released).toHaveBeenCalledOnce();
});

test('the newest line cuts off the one before it, whose listener gets its own token back', async () => {
  const { service, player, heard, released } = setUp();
  const [screen, next] = [listener(), { ...listener(), softForVideoMix: true }];
  const first = service.speak('first', screen);
  await settled();
  const second = service.speak('second', next);
  expect(await first).toBe('cutOff');
  await settled();
  player.end();
  expect([await second, await heard()]).toEqual(['played', ['first', 'second']]);
  expect([screen.calls, next.calls]).toEqual([
    ['start', 1],
    ['start', 1],
  ]);
  expect(released).not.toHaveBeenCalled();
});

test('a line that is made too late leaves the newer one alone', async () => {
  const { service, files, player, heard, finishLine } = setUp({ isSlow: true });
  await files.write('hello.wav', new Blob(['hello']));
  const late = service.speak('late');
  await settled();
  const cached = service.speakFile('hello.wav');
  await settled();
  finishLine();
  await settled();
  expect([await late, player.isPlaying.value]).toEqual(['cutOff', true]);
  player.end();
  expect([await cached, await heard()]).toEqual(['played', ['hello']]);
});

test('a line that is stopped while the engine starts ends at once and is never heard', async () => {
  const { service, player, finishStart } = setUp({ isReady: false });
  const life = new AbortController();
  const lines = [service.speak('stopped'), service.speak('left', { life: life.signal })];
  await settled();
  service.stop();
  life.abort();
  expect(await Promise.all(lines)).toEqual(['cutOff', 'cutOff']);

  finishStart(true);
  await settled();
  expect(player.played).toEqual([]);
});

test.each<[string, (phone: ReturnType<typeof setUp>, wait: () => Promise<void>) => SpeechListener | void]>([
  ['the sound is loaded', ({ player }, wait) => void (player.load = wait)],
  ['the loudspeaker is taken', ({ session }, wait) => void (session.ensurePlaybackOnSpeaker = wait)],
  ['the music is turned down', (_, wait) => ({ onPlaybackStart: () => wait().then(() => 7) })],
])('a line that is stopped while %s is never heard', async (_, holdUp) => {
  const phone = setUp();
  let goOn = () => {};
  const screen = holdUp(phone, () => new Promise((resolve) => (goOn = resolve))) ?? {};
  const over = vi.fn();
  const line = phone.service.speak('你好', { ...screen, onSpeakComplete: over });
  await settled();
  phone.service.stop();
  expect(await line).toBe('cutOff');
  goOn();
  await settled();
  expect(phone.player.played).toEqual([]);
  expect(over.mock.calls).toEqual(screen.onPlaybackStart ? [[7]] : []); // The music comes back.
});

test('a file is heard without the engine; a missing one leaves the current line alone', async () => {
  const { service, files, player, heard } = setUp({ isReady: false });
  await files.write('tts_cache/hello.wav', new Blob(['hello']));
  const line = service.speakFile('tts_cache/hello.wav');
  await settled();
  expect(await service.speakFile('tts_cache/gone.wav')).toBe('notPlayed');
  player.end();
  expect([await line, await heard()]).toEqual(['played', ['hello']]);
});

test('without a voice of its own the app borrows one of the phone, if there is one for the language', async () => {
  const { service, said } = setUp({ hasVoice: false, isReady: false, systemLanguages: 'en' });
  expect(await service.speak('**Great**,keep 100% going.Now rest.')).toBe('played');
  expect(said).toEqual(['Great, keep 100 going. Now rest.']);
  expect(await service.speak('很好')).toBe('notPlayed');
});

test('after a failed start, lines no longer wait for the engine, but the next visit tries again', async () => {
  const { service, finishStart } = setUp({ isReady: false });
  const line = service.speak('你好');
  await settled();
  finishStart(false);
  expect([await line, await service.speak('你好'), await service.synthesizeToFile('你好')]).toEqual([
    'notPlayed',
    'notPlayed',
    undefined,
  ]);

  const nextVisit = service.ensureReady();
  await settled();
  finishStart(true);
  expect(await nextVisit).toBe(true);
  expect(await (await service.synthesizeToFile('你好'))?.text()).toBe('你好');
});

test.each([
  [1000, 1500],
  [undefined, 45_000],
  [200_000, 90_000],
])('a sound of %s ms that never reports its end is over after %i ms', async (durationMs, limitMs) => {
  const { service, player, clock } = setUp();
  player.durationMs = durationMs;
  const line = service.speak('你好');
  await clock.advance(limitMs - 1);
  expect(player.isPlaying.value).toBe(true);
  await clock.advance(1);
  expect(await line).toBe('played');
});

test('a sound that never starts is given up', async () => {
  const { service, player, clock } = setUp();
  const screen = listener();
  player.play = () => new Promise(() => {});
  vi.spyOn(console, 'error').mockReturnValue();
  const line = service.speak('你好', screen);
  await clock.advance(3000);
  expect([await line, screen.calls, clock.pending]).toEqual(['notPlayed', ['start', 1], 0]);
});

test('nobody waits for the first download of the voice', async () => {
  const { service, assets, finishStart } = setUp({ isReady: false });
  let finishDownload = () => {};
  assets.stored = async () => undefined;
  assets.ensureReady = () => new Promise((resolve) => (finishDownload = () => resolve({})));
  expect([await service.ensureReady(), await service.speak('你好')]).toEqual([false, 'notPlayed']);

  finishDownload();
  await settled();
  finishStart(true);
  await settled();
  expect(await service.ensureReady()).toBe(true);
});

test('a faulty callback or an unplayable sound silences nobody else', async () => {
  const { service, files, player } = setUp();
  const fault = () => {
    throw new Error('fault');
  };
  const line = service.speak('你好', { onPlaybackStart: fault, onSpeakComplete: fault });
  await settled();
  player.end();
  expect(await line).toBe('played');

  await files.write('broken.wav', new Blob());
  player.broken.add((await files.read('broken.wav'))!);
  expect(await service.speakFile('broken.wav')).toBe('notPlayed');
});
