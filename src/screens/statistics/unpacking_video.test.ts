import { expect, test, vi } from 'vitest';
import { PoseVideos } from '../../detection/pose_video_session';
import { FakeClock } from '../../platform/fake/clock';
import { FakeVideoPlayers } from '../../platform/fake/video_player';
import { settings } from '../../platform/settings';
import { UnpackingVideo } from './unpacking_video';

settings.slideBoardVideo = 'http://videos.test/board.mp4';

function open() {
  const clock = new FakeClock();
  const players = new FakeVideoPlayers();
  const videos = new PoseVideos(players.open, clock);
  const video = new UnpackingVideo(videos, clock);
  return { clock, players, videos, video, opening: video.onInit() };
}

test('the guide begins after a second, over an encrypted line, and ends with the dialog', async () => {
  const { clock, players, video, opening } = open();
  await clock.advance(999);
  expect(players.opened).toEqual([]);
  await clock.advance(1);
  await opening;
  const [player] = players.opened;
  expect(player).toMatchObject({ source: { address: 'https://videos.test/board.mp4' }, isPlaying: true });
  expect(player!.options.isLooping).toBe(true);
  video.onClose();
  expect(player!.isDisposed).toBe(true);
});

test('a dialog that is closed early leaves no video behind', async () => {
  const early = open();
  early.video.onClose();
  await early.clock.advance(5000);
  expect(early.players.opened).toEqual([]);

  const meanwhile = open();
  const openUrl = meanwhile.videos.openUrl.bind(meanwhile.videos);
  vi.spyOn(meanwhile.videos, 'openUrl').mockImplementation(async (...given) => {
    const session = await openUrl(...given);
    meanwhile.video.onClose();
    return session;
  });
  await meanwhile.clock.advance(1000);
  await meanwhile.opening;
  expect(meanwhile.players.opened[0]!.isDisposed).toBe(true);
});
