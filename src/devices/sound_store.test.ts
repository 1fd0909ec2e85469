import { beforeEach, expect, test, vi } from 'vitest';
import { locale } from '../l10n/translate';
import { FakeAudioPlayer } from '../platform/fake/audio_player';
import { FakeClock } from '../platform/fake/clock';
import { MemoryDisk } from '../platform/fake/memory_disk';
import { StorageService } from '../platform/storage_service';
import { SoundStore } from './sound_store';

let clock: FakeClock;
let storage: StorageService;
let voice: FakeAudioPlayer;
let effect: FakeAudioPlayer;
const spoken: string[] = [];
const speak = async (text: string, { language }: { language: string }) => void spoken.push(`${language} ${text}`);
const open = () => new SoundStore(storage, { voice, effect }, { canSpeak: () => true, speak }, clock, () => 0.999);

beforeEach(async () => {
  clock = new FakeClock();
  storage = await StorageService.open(new MemoryDisk());
  voice = new FakeAudioPlayer();
  effect = new FakeAudioPlayer();
  spoken.length = 0;
});

const number = (count: number) => `/assets/audio/count/${count}.mp3`;
const brilliant = '/assets/audio/voice/非常棒.mp3';

test.each([
  [0, [], 0],
  [-7, [], 0],
  [15, [], 1],
  [90, [number(90)], 1],
  [100, [number(100), brilliant], 1],
  [120, [], 1],
  [150, [number(150)], 1],
  [1000, [number(1000), brilliant], 1],
  [1050, [], 1],
  [10_000, [number(10_000), brilliant], 1],
  [10_100, [], 1],
])('at %i it says %j, and lets itself be heard %i times', async (count, said, effects) => {
  open().playCountByExerciseNum(count);
  await clock.advance(1499);
  expect(voice.played).toEqual(said.slice(0, 1));
  await clock.advance(1);
  expect([voice.played, effect.played.length]).toEqual([said, effects]);
});

test('a number that was passed between two counts is called out once', async () => {
  const store = open();
  const counts = [37, 39, 42, 43, 98, 104, 3, 11];
  const said = [];
  for (const [index, count] of counts.entries()) {
    store.playCountByExerciseNum(count, counts[index - 1]);
    await clock.advance(0);
    said.push(...voice.played.splice(0));
  }
  expect(said).toEqual([40, 90, 100, 10].map(number));
});

test('of hundreds of counts that come at once only the last is heard', async () => {
  const store = open();
  for (let count = 1; count <= 612; count++) store.playCountByExerciseNum(count, count - 1);
  await clock.advance(2000);
  expect([voice.played, effect.played.length]).toEqual([[number(600), brilliant], 1]);
});

test('the button goes from everything over spoken lines to silence, and the next run begins there', async () => {
  const store = open();
  const heard = async () => {
    store.playCountByExerciseNum(20);
    await clock.advance(0);
    return [voice.played.splice(0).length, effect.played.splice(0).length];
  };
  expect([store.soundState.value, await heard()]).toEqual([2, [1, 1]]);
  store.next();
  expect([store.soundState.value, await heard()]).toEqual([3, [1, 0]]);
  store.next();
  expect([store.soundState.value, await heard()]).toEqual([1, [0, 0]]);
  expect(open().soundState.value).toBe(1);

  void storage.removeKey('SOUND_STATE'); // As a logout does.
  store.restore();
  expect(store.soundState.value).toBe(2);
});

test('where there is no recording, or it comes too late, the phone itself speaks', async () => {
  const store = open();
  voice.broken.add(number(30)).add('/assets/audio/voice/group_3.mp3');
  store.playCountByExerciseNum(30);
  await clock.advance(0);
  locale.value = 'en';
  vi.spyOn(voice, 'load').mockReturnValueOnce(new Promise(() => {}));
  store.playCountByExerciseNum(40);
  await clock.advance(500);
  locale.value = 'zh-CN';
  expect(spoken).toEqual(['zh 30', 'en 40']);
  expect(voice.played).toEqual([]);
});

test('a line that is overtaken while it loads is not heard', async () => {
  const store = open();
  void store.playVoiceAudio('group_3.mp3');
  void store.playVoiceAudio('开始.mp3');
  await clock.advance(0);
  expect(voice.played).toEqual(['/assets/audio/voice/开始.mp3']);
});
