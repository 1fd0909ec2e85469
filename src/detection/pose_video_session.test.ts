import { effect } from '@preact/signals';
import { beforeEach, expect, test, vi } from 'vitest';
import { FakeClock } from '../platform/fake/clock';
import { FakeVideoPlayers } from '../platform/fake/video_player';
import { PoseVideos } from './pose_video_session';

let players: FakeVideoPlayers;
let clock: FakeClock;
let videos: PoseVideos;

beforeEach(() => {
  players = new FakeVideoPlayers();
  clock = new FakeClock();
  videos = new PoseVideos(players.open, clock);
});

async function openLesson() {
  const session = await videos.openLocal('video_cache/1.mp4');
  return { session, player: players.opened.at(-1)! };
}

test.each([
  [' https://videos.test/a.mp4 ', { address: 'https://videos.test/a.mp4' }],
  ['/video_cache/a.mp4', { path: 'video_cache/a.mp4' }],
  ['file:///video_cache/a.mp4', { path: 'video_cache/a.mp4' }],
  ['content://a.mp4', undefined],
  [' ', undefined],
])('the address "%s"', async (url, source) => {
  const opening = videos.openUrl(url, { isAutoPlay: true });
  if (!source) return expect(opening).rejects.toThrow('unsupported');
  expect((await opening).isPlaying).toBe(true);
  expect(players.opened).toMatchObject([{ source, options: { volume: 1, isLooping: true } }]);
});

test('the end of an earlier line leaves the video low under a later one', async () => {
  const { session, player } = await openLesson();
  const volumes = [
    () => session.duck(4),
    () => session.duck(5),
    () => session.unduck(4),
    () => session.unduck(5),
    () => session.duck(6),
    () => session.unduck(),
    () => session.duck(7),
    () => session.unduck(4, true),
  ].map((step) => (step(), player.volume));
  expect(volumes).toEqual([0.12, 0.12, 0.12, 1, 0.12, 1, 0.12, 1]);
});

test.each([
  ['paused just before the end', { positionMs: 59_700 }, true],
  ['paused earlier', { positionMs: 57_000 }, false],
  ['near the end of a short one, but not past 97 %', { positionMs: 1900, durationMs: 2000 }, false],
  ['still playing', { positionMs: 59_900, isPlaying: true }, false],
  ['ended', { positionMs: 60_000, hasEnded: true }, true],
  ['of unknown length', { durationMs: 0 }, false],
])('%s: completed or not', async (_, state, isCompleted) => {
  const { session, player } = await openLesson();
  player.change(state);
  expect(session.isCompleted).toBe(isCompleted);
});

test('an interrupted video goes on, at most once in 800 ms, unless its owner paused it', async () => {
  const { session, player } = await openLesson();
  const play = vi.spyOn(player, 'play');
  const interrupt = () => {
    player.pause();
    session.resumeIfInterrupted();
    return session.isPlaying;
  };
  expect(interrupt()).toBe(false);
  await session.play();
  session.resumeIfInterrupted();
  expect(play).toHaveBeenCalledTimes(1);
  expect([interrupt(), interrupt()]).toEqual([true, false]);
  await clock.advance(800);
  expect(interrupt()).toBe(true);

  await clock.advance(800);
  session.pause();
  session.resumeIfInterrupted();
  expect(session.isPlaying).toBe(false);
  await session.play();
  session.release();
  session.resumeIfInterrupted();
  expect(player).toMatchObject({ isPlaying: false, isDisposed: true });
});

test('a video that a ringing phone stops again and again goes on afterwards', async () => {
  const { session, player } = await openLesson();
  let isRinging = true;
  vi.spyOn(player, 'play').mockImplementation(async () => player.change({ isPlaying: !isRinging }));
  await session.play();
  session.resumeIfInterrupted();
  await clock.advance(20_000);
  expect(session.isPlaying).toBe(false);
  isRinging = false;
  await clock.advance(3000);
  expect(session.isPlaying).toBe(true);
});

test('whoever reads the video follows it', async () => {
  const { session, player } = await openLesson();
  const seen: unknown[] = [];
  const end = effect(() => void seen.push([session.positionMs, session.isReady]));
  player.change({ positionMs: 250.9 });
  player.change({ hasFailed: true });
  end();
  expect(seen).toEqual([
    [0, true],
    [250, true],
    [250, false],
  ]);
});
