import { expect, test, type Page, type WebSocket } from '@playwright/test';
import { agree, signIn } from './sign_in';

/** Opens the app as it is after a training, and watches what it connects to. */
async function openAfterTraining(page: Page) {
  const connections: WebSocket[] = [];
  page.on('websocket', (connection) => connections.push(connection));
  await page.goto('/tests/voice/');
  await expect(page.getByRole('navigation')).toBeVisible();
  await page.waitForFunction(() => 'coachedApp' in globalThis && coachedApp.isAtRest());
  return connections;
}

for (const [locale, lesson, match] of [
  ['en-GB', /^In Warm-up you stayed close to the coach/, /^After 7 rounds P1 is ahead/],
  ['zh-CN', /^《Warm-up》里你一直跟得很紧/, /^7个回合之后，P1领先/],
] as const) {
  test.describe(locale, () => {
    test.use({ locale });

    test('the AI writes about a lesson and a match, until the person signs out', async ({ page }) => {
      test.slow(); // The app starts three times.
      await signIn(page);
      const first = await openAfterTraining(page);
      await page.evaluate(() => coachedApp.finishLesson());
      await page.evaluate(() => coachedApp.finishMatch());
      expect(first).toHaveLength(1);

      const second = await openAfterTraining(page);
      const summaries = await page.evaluate(() => coachedApp.storedSummaries());
      expect(summaries).toEqual([expect.stringMatching(match), expect.stringMatching(lesson)]);
      expect(second).toEqual([]);

      await page.evaluate(() => coachedApp.finishMatch());
      expect(second.map((connection) => connection.isClosed())).toEqual([false]);
      await page.evaluate(() => coachedApp.signOut());
      await expect.poll(() => second[0]!.isClosed()).toBe(true);
    });
  });
}

test('a guest reads what the phone writes, and nothing is sent', async ({ page }) => {
  await agree(page);
  await page.getByRole('button', { name: 'Guest login' }).click();
  await expect(page.getByRole('navigation')).toBeVisible();

  const connections = await openAfterTraining(page);
  await page.evaluate(() => coachedApp.finishMatch());
  expect(await page.evaluate(() => coachedApp.storedSummaries())).toEqual([expect.stringContaining('P1')]);
  expect(connections).toEqual([]);
});
