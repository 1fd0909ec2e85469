import { beforeEach, expect, test } from 'vitest';
import { PoseVideos } from '../../detection/pose_video_session';
import type { VideoDownload } from '../../detection/video_cache_service';
import { FakeClock } from '../../platform/fake/clock';
import { FakeVideoPlayers } from '../../platform/fake/video_player';
import { LessonVideo } from './lesson_video';

let clock: FakeClock;
let players: FakeVideoPlayers;
let download: VideoDownload;
let video: LessonVideo;

beforeEach(() => {
  clock = new FakeClock();
  players = new FakeVideoPlayers();
  download = { ok: true, data: { path: 'a.mp4', md5: '', size: 1, fromCache: false } };
  const lesson = { videoUrl: 'https://host/a.mp4', id: 'C01-L7', videoMd5: undefined };
  video = new LessonVideo(lesson, { getOrDownload: async () => download }, new PoseVideos(players.open, clock), clock);
});

test('nothing plays under a rest, whatever happens meanwhile', async () => {
  await video.load();
  await video.play();
  const endRest = video.hold();
  const showAgain = video.hold(); // The app goes to the background, and comes back.
  showAgain();
  expect(video.isPlaying).toBe(false);
  video.pause(); // Pause and resume.
  await video.play();
  expect(video.isPlaying).toBe(false);
  endRest();
  endRest();
  expect(video.isPlaying).toBe(true);

  const endCue = video.hold();
  video.pause();
  endCue();
  expect(video.isPlaying).toBe(false);
});

test('a failed load says why and can be tried again; a video that opens after leaving is released', async () => {
  const found = download;
  download = { ok: false, why: 'storageFull', message: 'The phone is full' };
  await video.load();
  expect([video.state.value, video.status.value]).toEqual(['failed', 'The phone is full']);
  expect(await video.ensureReady()).toBeTruthy();

  download = found;
  await video.load();
  expect([video.state.value, await video.ensureReady()]).toEqual(['ready', undefined]);

  const late = video.load();
  await Promise.resolve();
  video.onClose();
  await late;
  expect(players.opened.every((player) => player.isDisposed)).toBe(true);
});

test('whoever puts their own music on again trains to it', async () => {
  await video.load();
  await video.play();
  const heard = players.opened[0]!;
  heard.change({ isPlaying: false, positionMs: 5000 });
  expect([heard.isPlaying, players.opened.length]).toEqual([true, 1]); // It may have been a call.

  await clock.advance(3000);
  heard.change({ isPlaying: false, positionMs: 8000 });
  await clock.advance(0);
  expect(heard.isDisposed).toBe(true);
  expect(players.opened[1]).toMatchObject({ options: { isSilent: true }, positionMs: 8000, isPlaying: true });

  await video.rewind();
  expect(players.opened[2]).toMatchObject({ options: { isSilent: false }, positionMs: 0, isPlaying: false });
});

test('who is called twice hears the lesson afterwards, not silence', async () => {
  await video.load();
  await video.play();
  const [player] = players.opened;
  for (const positionMs of [5000, 25_000]) {
    player!.change({ isPlaying: false, positionMs });
    player!.change({ isPlaying: false }); // It still rings.
    await clock.advance(20_000);
    expect([player!.isPlaying, players.opened.length]).toEqual([true, 1]);
  }
});

test('only what the person followed counts as trained', async () => {
  await video.load();
  const [player] = players.opened;
  const playTo = (share: number) => player!.change({ positionMs: share * 60_000 });
  playTo(0.03);
  video.isFollowed = () => true;
  playTo(0.06);
  playTo(0.5); // A jump.
  playTo(0.54);
  expect(video.progress.value).toBeCloseTo(0.54);
  expect(video.followedShare.value).toBeCloseTo(0.07);
  await video.rewind();
  expect(video.followedShare.value).toBe(0); // The next training burns its own.
});
