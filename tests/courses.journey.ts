import { expect, test } from '@playwright/test';
import { letRunUntil } from './let_run_until';
import { phoneLock } from './phone_lock';
import { asMember } from './sign_in';
import { watchMusic } from './watch_music';

test('a move out of the library: three groups, counted in, paused, done and shared', async ({ page }) => {
  test.slow();
  await page.addInitScript(() => {
    navigator.canShare = () => true;
    navigator.share = async ({ files } = {}) => {
      const { width, height } = await createImageBitmap(files![0]!);
      document.title = `${files![0]!.type}, ${height > width / 2 ? 'all' : 'cut'}`;
    };
  });
  const music = await watchMusic(page);
  await asMember(page);
  await page.clock.install();
  await page.goto('/test');
  await page.getByRole('navigation', { name: 'Screens' }).getByText('/all_anim', { exact: true }).click();
  await page.getByRole('button', { name: '扶车深蹲' }).click();
  await page.getByRole('button', { name: 'Start exercising' }).click();
  for (const _ of [2, 3]) await page.getByRole('button', { name: 'One set more' }).click();
  await page.getByRole('dialog').getByRole('button', { name: 'Start', exact: true }).click();

  const session = page.locator('[data-layer="/course_video"]');
  await letRunUntil(session.getByText('Set the bike up as an upright bike'));
  await session.getByRole('button', { name: 'Skip' }).click();
  await letRunUntil(session.getByText(/00:[45]/));

  await expect.poll(music).toBe('playing');
  const phone = await phoneLock(page);
  await phone.lock();
  expect(await music()).toBe('silent');
  await phone.unlock();
  expect(await music()).toBe('playing');

  await page.evaluate(() => history.back()); // Refused
  await session.locator('video').click({ force: true });
  await session.getByRole('button', { name: 'Pause' }).click();
  await expect(session.getByRole('button', { name: 'Exit' })).toBeVisible();
  await session.getByRole('button', { name: 'Continue' }).click();
  await letRunUntil(session.getByText('Training done'));

  const result = page.getByRole('dialog', { name: '扶车深蹲' }).filter({ hasText: 'Round 1' });
  await letRunUntil(result);
  await expect(result.getByRole('listitem')).toHaveText(['扶车深蹲 00:54']);
  await result.getByRole('button', { name: 'Share your result' }).click();
  await page.getByRole('button', { name: 'Moments' }).click();
  await expect(page).toHaveTitle('image/png, all');
  await result.getByRole('button', { name: 'Close' }).click();
  await expect(result).toBeHidden();
});

test('pictures that got lost with the connection come back by themselves', async ({ page }) => {
  await asMember(page);
  let isLost = true;
  await page.route('**/media/covers/*', (route) => (isLost ? route.abort() : route.fallback()));
  await page.goto('/test');
  await page.getByRole('navigation', { name: 'Screens' }).getByText('/all_anim', { exact: true }).click();
  const library = page.locator('[data-layer="/all_anim"]');
  await expect(library.getByRole('button', { name: '扶车深蹲' })).toBeVisible();
  await expect(library.locator('img[src*="squat"]')).toHaveCount(0);
  isLost = false;
  await expect(library.locator('[data-state="shown"] img[src*="squat"]').first()).toBeVisible();
});
