import { expect, test, type Locator, type Page } from '@playwright/test';
import { signIn } from './sign_in';

test.beforeEach(async ({ page }) => {
  test.slow();
  await page.addInitScript(() => {
    navigator.canShare = () => true;
    navigator.share = async ({ files } = {}) => {
      const { width, height } = await createImageBitmap(files![0]!);
      document.title = `${files![0]!.type}, ${height > width / 2 ? 'all' : 'cut'}`;
    };
  });
  await signIn(page);
  await page.clock.install();
  await page.goto('/test');
});

const open = (page: Page, name: string) =>
  page.getByRole('navigation', { name: 'Screens' }).getByText(name, { exact: true }).click();

/** Lets the time of the page run until something is seen. */
async function letRunUntil(page: Page, seen: Locator) {
  while (!(await seen.isVisible())) await page.clock.runFor(1000);
}

test('a move out of the library: three groups, counted in, paused, done and shared', async ({ page }) => {
  await open(page, '/all_anim');
  await page.getByRole('button', { name: '扶车深蹲' }).click();
  await page.getByRole('button', { name: 'Start exercising' }).click();
  for (const _ of [2, 3]) await page.getByRole('button', { name: 'One set more' }).click();
  await page.getByRole('dialog').getByRole('button', { name: 'Start', exact: true }).click();

  const session = page.locator('[data-layer="/course_video"]');
  await letRunUntil(page, session.getByText('Set the bike up as an upright bike'));
  await session.getByRole('button', { name: 'Skip' }).click();
  await letRunUntil(page, session.getByText(/00:[45]/));

  await page.evaluate(() => history.back()); // Refused
  await session.locator('video').click({ force: true });
  await session.getByRole('button', { name: 'Pause' }).click();
  await expect(session.getByRole('button', { name: 'Exit' })).toBeVisible();
  await session.getByRole('button', { name: 'Continue' }).click();
  await letRunUntil(page, session.getByText('Training done'));

  const result = page.getByRole('dialog', { name: '扶车深蹲' }).filter({ hasText: 'Round 1' });
  await letRunUntil(page, result);
  await expect(result.getByRole('listitem')).toHaveText(['扶车深蹲 00:54']);
  await result.getByRole('button', { name: 'Share your result' }).click();
  await page.getByRole('button', { name: 'Moments' }).click();
  await expect(page).toHaveTitle('image/png, all', { timeout: 20_000 }); // Drawing the poster takes a busy machine long.
  await expect(page.getByRole('status').getByText('Shared')).toBeVisible();
  await result.getByRole('button', { name: 'Close' }).click();
  await expect(result).toBeHidden();
});

test('a course of two rounds whose bike is rebuilt on the way', async ({ page }) => {
  await open(page, '/category_course');
  await page.getByRole('button', { name: 'Start exercising' }).click();
  const session = page.locator('[data-layer="/course_video"]');
  for (const form of ['recumbent bike', 'upright bike and take the dumbbells', 'core climber']) {
    await letRunUntil(page, session.getByRole('heading', { name: form }));
    await session.getByRole('button', { name: 'Skip' }).click();
  }
  await letRunUntil(page, session.getByText('Round 2'));
  await letRunUntil(page, session.getByText('Training done'));
  const result = page.getByRole('dialog').filter({ hasText: 'Round 2' });
  await letRunUntil(page, result);
  const round = ['坐姿侧平举 00:08', '哑铃侧平举 00:08', '登山开合跳 00:08'];
  await expect(result.getByRole('listitem')).toHaveText([...round, ...round]);
});
