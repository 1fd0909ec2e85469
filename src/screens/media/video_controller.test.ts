import { beforeEach, expect, test, vi } from 'vitest';
import { PoseVideos } from '../../detection/pose_video_session';
import type { CachedVideoFile } from '../../detection/video_cache_folder';
import type { VideoDownload } from '../../detection/video_cache_service';
import { FakeClock } from '../../platform/fake/clock';
import { FakeHistory } from '../../platform/fake/history';
import { FakeVideoPlayers, type FakeVideoPlayer } from '../../platform/fake/video_player';
import { Navigator, type Route } from '../../platform/navigator';
import type { OpenVideoPlayer } from '../../platform/video_player';
import { VideoController } from './video_controller';

const link = 'https://host/a.mp4';
const kept: CachedVideoFile = { path: 'kept.mp4', md5: '', size: 1, fromCache: true };

let navigator: Navigator;
let players: FakeVideoPlayers;
let cache: { tryGetCached: ReturnType<typeof lookUp>; getOrDownload: ReturnType<typeof download> };
let clock: FakeClock;

const lookUp = () => vi.fn(async (): Promise<CachedVideoFile | undefined> => undefined);
const download = () =>
  vi.fn(async (_url: string, _video: object, _options: { life: AbortSignal }): Promise<VideoDownload> => ({
    ok: true,
    data: kept,
  }));

beforeEach(() => {
  navigator = new Navigator(new FakeHistory());
  void navigator.push('/main-page');
  players = new FakeVideoPlayers();
  cache = { tryGetCached: lookUp(), getOrDownload: download() };
  clock = new FakeClock();
});

function open(given: Route<'/video'>['arguments'], openPlayer = players.open) {
  void navigator.push('/video', given);
  const route = navigator.top.value as unknown as Route<'/video'>;
  return new VideoController(route, cache, new PoseVideos(openPlayer, clock), clock);
}

test('a lesson that is not on the phone yet plays from its address while a copy comes', async () => {
  const video = open({ link, courseId: 'C01-L7', videoMd5: 'ab' });
  await video.onInit();
  const wanted = { cacheKey: 'course:C01-L7', legacyKey: link, sourceUrl: link, expectedMd5: 'ab' };
  expect(cache.tryGetCached.mock.calls).toEqual([[wanted]]);
  expect(cache.getOrDownload.mock.calls).toEqual([[link, wanted, { life: expect.any(AbortSignal) }]]);
  const [player] = players.opened;
  expect([player?.source, player?.isPlaying, player?.options.isLooping]).toEqual([{ address: link }, true, true]);

  navigator.back();
  expect(player?.isPlaying).toBe(false);
  video.onClose();
  expect([player?.isDisposed, cache.getOrDownload.mock.calls[0]![2].life.aborted, clock.pending]).toEqual([
    true,
    true,
    0,
  ]);
});

test('the copy leaves a slow connection to the video until that has enough', async () => {
  const slow: OpenVideoPlayer = async (source, options) => {
    const player = (await players.open(source, options)) as FakeVideoPlayer;
    player.change({ isLoading: true });
    return player;
  };
  const video = open({ link }, slow);
  const running = video.onInit();
  await vi.waitFor(() => expect(players.opened[0]?.isPlaying).toBe(true));
  expect(cache.getOrDownload).not.toHaveBeenCalled();
  players.opened[0]!.change({ isLoading: false });
  await running;
  expect(cache.getOrDownload).toHaveBeenCalledOnce();
});

test('one that is there plays from the phone', async () => {
  cache.tryGetCached.mockResolvedValue(kept);
  await open({ link }).onInit();
  expect(players.opened.map(({ source }) => source)).toEqual([{ path: 'kept.mp4' }]);
  expect(cache.getOrDownload).not.toHaveBeenCalled();
});

test('left while it opens, nothing plays and nothing is fetched', async () => {
  const video = open({ link });
  const opening = video.onInit();
  video.onClose();
  await opening;
  expect(players.opened.every(({ isPlaying, isDisposed }) => !isPlaying && isDisposed)).toBe(true);
  expect([video.panel.value, cache.getOrDownload.mock.calls]).toEqual([undefined, []]);
});

test('what cannot be played says so', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const video = open({ link: 'content://a' });
  await video.onInit();
  expect([video.loadFailed.value, cache.getOrDownload.mock.calls]).toEqual([true, []]);
});

test('Back first ends full screen, then the page', async () => {
  const video = open({ link });
  await video.onInit();
  video.panel.value!.toggleFullScreen();
  navigator.back();
  expect([navigator.top.value?.name, navigator.top.value?.orientation.value]).toEqual(['/video', 'portrait']);
  navigator.back();
  expect(navigator.top.value?.name).toBe('/main-page');
  video.onClose();
});
