import { expect, test, vi } from 'vitest';
import type { CourseData } from '../backend/course_net';
import { connectionFailure, type Reply } from '../backend/reply';
import { FakeAudioPlayer } from '../platform/fake/audio_player';
import { MusicStore } from './music_store';

const track = (name: string): CourseData => ({
  videoLink: name,
  videoPreview: '',
  materialName: name,
});
const lists: Record<string, Reply<CourseData[] | null>> = {
  rope: { ok: true, data: ['a', 'b', 'c'].map(track) },
  hoop: { ok: true, data: [track('d')] },
  scale: { ok: true, data: null },
  offline: connectionFailure(),
};

/** Draws that shuffle three tracks to 0, 2, 1 */
const draws = [0.1, 0.9, 0.5];

async function open(deviceType = 'rope') {
  const player = new FakeAudioPlayer();
  const queryVideo = vi.fn(
    async ({ deviceCategoryName }: { deviceCategoryName?: string }) => lists[deviceCategoryName!]!,
  );
  let drawn = 0;
  const music = new MusicStore({ queryVideo }, player, () => draws[drawn++ % 3]!);
  await music.fetchDatas(deviceType);
  const settle = () => new Promise((resolve) => setTimeout(resolve));
  return { music, player, queryVideo, settle, at: () => music.currentTrack.value?.materialName };
}

test('tracks follow each other in a circle, whoever moves on', async () => {
  const { music, player, settle } = await open();
  await music.playOrPause();
  player.end();
  await settle();
  await music.next();
  player.end();
  await settle();
  await music.previouse();
  expect(player.played).toEqual(['a', 'b', 'c', 'a', 'c']);
});

test('shuffled, each comes once; a single one repeats until it is skipped', async () => {
  const { music, player } = await open();
  const modes = [music.playMode.value];
  music.nextMode();
  modes.push(music.playMode.value);
  for (let step = 0; step < 3; step++) await music.next();
  expect(player.played).toEqual(['c', 'b', 'a']);
  music.nextMode();
  modes.push(music.playMode.value);
  expect(player.isLooping).toBe(true);
  await music.next();
  expect([player.played.at(-1), player.isLooping]).toEqual(['b', true]);
  music.nextMode();
  expect([...modes, music.playMode.value]).toEqual(['sequence', 'random', 'single', 'sequence']);
  expect(player.isLooping).toBe(false);
});

test('in the list, the track that plays pauses, and any other begins', async () => {
  const { music, player } = await open();
  await music.playIndex(1);
  expect([music.currentIndex.value, music.isPlay.value]).toEqual([1, true]);
  await music.playIndex(1);
  expect(music.isPlay.value).toBe(false);
  await music.playIndex(1);
  await music.playIndex(2);
  expect(player.played).toEqual(['b', 'b', 'c']);
});

test('a device never gets the music of another one', async () => {
  const { music, player, queryVideo, at } = await open();
  await music.playOrPause();
  let answer = (_reply: Reply<CourseData[]>) => {};
  queryVideo.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)));
  const overtaken = music.fetchDatas('rope');
  expect([music.currentIndex.value, player.isPlaying.value]).toEqual([-1, false]);
  await music.fetchDatas('hoop');
  answer({ ok: true, data: [track('a')] });
  await overtaken;
  expect(at()).toBe('d');

  for (const kind of ['scale', 'offline']) {
    await music.fetchDatas(kind);
    await music.playOrPause();
    await music.next();
    music.pause();
    expect([at(), music.isPlay.value]).toEqual([undefined, false]);
  }
  expect(player.played).toEqual(['a']);
});

test('paused before it has loaded, a track stays silent; one that fails can be tried again', async () => {
  const { music, player } = await open();
  const starting = music.playOrPause();
  expect(music.isPlay.value).toBe(true);
  music.pause();
  await starting;
  expect([player.played, music.isPlay.value]).toEqual([[], false]);

  player.broken.add('b');
  await music.next();
  expect(music.isPlay.value).toBe(false);
  player.broken.clear();
  await music.playOrPause();
  expect(player.played).toEqual(['b']);
});

test('a track that a dead spot broke off keeps its place, however often it is tried there', async () => {
  const { music, player } = await open();
  const load = vi.spyOn(player, 'load'); // Leads to the beginning.
  await music.playOrPause();
  player.pause();
  player.broken.add('a');
  await music.playOrPause();
  player.broken.clear();
  await music.playOrPause();
  expect([player.played, load.mock.calls]).toEqual([['a', 'a'], [['a']]]);
});

test('music of a page that was left is gone for the phone, and plays again there', async () => {
  const { music, player } = await open();
  await music.next();
  music.leave();
  expect([player.isDisposed, music.isPlay.value]).toEqual([true, false]);
  await music.playOrPause();
  expect(player.played).toEqual(['b', 'b']);
});
