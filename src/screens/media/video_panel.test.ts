import { signal } from '@preact/signals';
import { expect, onTestFinished, test } from 'vitest';
import { PoseVideoSession } from '../../detection/pose_video_session';
import { FakeClock } from '../../platform/fake/clock';
import { FakeVideoPlayer } from '../../platform/fake/video_player';
import type { Route } from '../../platform/navigator';
import { VideoPanel } from './video_panel';

async function open({ isPlaying = true } = {}) {
  const clock = new FakeClock();
  const player = new FakeVideoPlayer({ path: 'a.mp4' }, { volume: 1, isLooping: true });
  const orientation: Route['orientation'] = signal('portrait');
  const panel = new VideoPanel(new PoseVideoSession(player, clock), { orientation }, clock);
  onTestFinished(() => panel.onClose());
  player.change({ isPlaying });
  await clock.advance(200);
  return { clock, player, panel, orientation };
}

test('the controls come by themselves and go after three seconds without a touch', async () => {
  const { clock, panel } = await open();
  expect(panel.areControlsShown.value).toBe(true);
  await clock.advance(2700);
  panel.tapPicture(); // The first touch asks for them, not for their end.
  await clock.advance(2900);
  expect(panel.areControlsShown.value).toBe(true);
  await clock.advance(100);
  expect(panel.areControlsShown.value).toBe(false);

  panel.wake();
  panel.tapPicture();
  expect(panel.areControlsShown.value).toBe(false);
});

test('paused by the button they stay; the picture beside it plays and clears the view', async () => {
  const { clock, player, panel } = await open();
  panel.togglePlay();
  await clock.advance(60_000);
  expect([player.isPlaying, panel.areControlsShown.value]).toEqual([false, true]);
  panel.tapPicture();
  await clock.advance(0);
  expect([player.isPlaying, panel.areControlsShown.value]).toEqual([true, false]);

  player.change({ isPlaying: false, positionMs: 60_000 });
  panel.togglePlay();
  await clock.advance(0);
  expect([player.isPlaying, player.positionMs, panel.areControlsShown.value]).toEqual([true, 0, true]);
});

test.each([true, false])(
  'while a finger seeks, the picture rests; it goes on as before (playing: %s)',
  async (isPlaying) => {
    const { clock, player, panel } = await open({ isPlaying });
    panel.beginSeeking();
    panel.seekTo(30_000);
    await clock.advance(10_000);
    expect([player.isPlaying, player.positionMs, panel.areControlsShown.value]).toEqual([false, 30_000, true]);
    panel.endSeeking();
    await clock.advance(2900);
    expect([player.isPlaying, panel.areControlsShown.value]).toEqual([isPlaying, true]);
    await clock.advance(100);
    expect(panel.areControlsShown.value).toBe(false);
  },
);

test('the controls are away while the page turns, and nothing of them outlives it', async () => {
  const { clock, player, panel, orientation } = await open();
  panel.toggleFullScreen();
  expect([orientation.value, panel.areControlsShown.value]).toEqual(['landscape', false]);
  await clock.advance(300);
  expect(panel.areControlsShown.value).toBe(true);
  panel.toggleFullScreen();
  panel.onClose();
  expect([orientation.value, clock.pending, player.isDisposed]).toEqual(['portrait', 0, true]);
});
