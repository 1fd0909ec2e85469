import { expect, test, type Page } from '@playwright/test';
import { signIn } from './sign_in';

test.describe.configure({ timeout: 90_000 });

async function openCourse(page: Page, name: string) {
  await page.getByRole('navigation').getByRole('button', { name: 'AI Class' }).click();
  await page.getByRole('searchbox').fill(name);
  await page.getByRole('button', { name, exact: true }).click();
  const course = page.locator('[data-layer="/redeem_course"]');
  await expect(course.getByRole('heading', { name, level: 1 })).toBeVisible();
  return course;
}

test('a preview turns on its side, follows the finger there and comes back upright', async ({ page, context }) => {
  await signIn(page);
  const course = await openCourse(page, '久坐肩颈唤醒');
  await course.getByRole('button', { name: 'Preview “胸椎打开”' }).click();
  const video = page.locator('[data-layer="/video"]');
  await video.getByRole('button', { name: 'Fullscreen' }).focus();
  // The video waits for data for a moment. The button has to stay the same one, or what was begun on it is lost.
  await video.locator('video').evaluate(async (player: HTMLVideoElement) => {
    for (const readyState of [player.HAVE_CURRENT_DATA, player.HAVE_ENOUGH_DATA]) {
      Object.defineProperty(player, 'readyState', { configurable: true, value: readyState });
      player.dispatchEvent(new Event('waiting'));
      await new Promise(requestAnimationFrame);
    }
    Reflect.deleteProperty(player, 'readyState');
  });
  await page.keyboard.press('Enter'); // Works also when the controls have gone by then.
  await expect(video).toHaveAttribute('data-orientation', 'landscape');
  await expect(video.getByRole('button', { name: 'Exit full screen' })).toBeVisible();

  await video.getByRole('slider').press('Shift'); // Brings the controls back for three seconds.
  // While the page comes in, it takes no touches.
  await video.getByRole('button', { name: 'Exit full screen' }).click({ trial: true });
  const bar = (await video.getByRole('slider').boundingBox())!;
  const finger = await context.newCDPSession(page);
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', share?: number) => {
    const points = share === undefined ? [] : [{ x: bar.x + bar.width / 2, y: bar.y + bar.height * share }];
    return finger.send('Input.dispatchTouchEvent', { type, touchPoints: points });
  };
  await touch('touchStart', 0.1);
  for (const share of [0.2, 0.3, 0.4, 0.5]) await touch('touchMove', share);
  await expect(video.getByText(/^(00:59|01:00|01:01) \/ 02:00$/)).toBeVisible();
  await touch('touchEnd');

  await page.evaluate(() => history.back());
  await expect(video).toHaveAttribute('data-orientation', 'portrait');
  // The page has lost its place in the history and gets it back at once. Just then, the browser drops a press.
  await page.waitForFunction(() => history.state.depth === 2);
  await page.evaluate(() => history.back());
  await expect(video).toHaveCount(0);
});

test('whoever joins a plan has a training for today, and finds it on the main page, too', async ({ page }) => {
  await signIn(page, '13800150000');
  await page.getByRole('button', { name: 'Training plans' }).click();
  const plans = page.locator('[data-layer="/redeem_plan"]');
  for (const [name, days] of [
    ['21 天体态重塑', 21],
    ['14 天燃脂入门', 14],
  ] as const) {
    await plans.getByRole('listitem').filter({ hasText: name }).getByRole('button', { name: 'Join' }).click();
    await expect(plans.getByText(`Day 1 of ${days}`)).toBeVisible();
  }
  await plans.getByRole('button', { name: 'Start today' }).click();
  const course = page.locator('[data-layer="/redeem_course"]');
  await expect(course.getByRole('heading', { level: 1 })).toHaveText('两分钟全身热身');

  for (const layer of [course, plans]) {
    await page.goBack();
    await expect(layer).toHaveCount(0);
  }
  await expect(page.getByText('14 天燃脂入门 · today').first()).toBeVisible();
});
