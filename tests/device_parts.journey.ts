import { expect, test } from '@playwright/test';
import { simulateDevices } from './devices/simulated';
import { watchMusic } from './watch_music';

test('a device page has music, which a teaching video silences, and a button for its sounds', async ({ page }) => {
  test.slow();
  const music = await watchMusic(page);
  const { frame, open } = await simulateDevices(page);
  await open('Hi-UMCA-01');
  await frame.getByRole('button', { name: 'Sound effect fully on' }).click();
  await expect(frame.getByRole('button', { name: 'Counting sound effect' })).toBeVisible();

  const disc = frame.getByRole('button', { name: 'Workout music' });
  await disc.click();
  const player = page.locator('[data-layer="MusicDialogFragment"]');
  await player.getByRole('button', { name: 'Play', exact: true }).click();
  await player.getByRole('button', { name: 'Next track' }).click();
  await expect(player.getByRole('heading', { name: '城市夜跑' })).toBeVisible();
  await expect(player.getByRole('button', { name: 'Pause' })).toBeVisible();
  await player.getByRole('button', { name: 'Close' }).click({ position: { x: 10, y: 10 } });
  await expect(player).toHaveCount(0);
  await expect(disc).toHaveAttribute('data-playing', 'true');

  await frame.getByRole('button', { name: 'Play 深蹲教学' }).click();
  await expect(page.locator('[data-layer="/video"]')).toBeVisible();
  await page.evaluate(() => history.back());
  await expect(disc).toHaveAttribute('data-playing', 'false');
  expect(await music()).toBe('silent');
  await page.evaluate(() => history.back());
  await expect(frame).toHaveCount(0);
  expect(await music()).toBe('gone');
});
