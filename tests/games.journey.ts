import { expect, test } from '@playwright/test';
import { signIn } from './sign_in';

test('a game is played by shaking the phone, and knows its best score the next time', async ({ page }) => {
  await signIn(page);
  await page.getByRole('navigation').getByRole('button', { name: 'Fitness Games' }).click();
  const card = page.getByRole('button', { name: 'Space Boxing' });
  await card.click();
  const game = page.frameLocator('iframe');
  await game.getByRole('button', { name: 'Play' }).click();

  const score = game.locator('#score');
  await expect(async () => {
    await score.evaluate(() => {
      for (const y of [0, 12, 0]) {
        const event = new Event('devicemotion');
        dispatchEvent(Object.assign(event, { accelerationIncludingGravity: { x: 0, y, z: 9.8 } }));
      }
    });
    expect(Number(await score.textContent())).toBeGreaterThan(0);
  }).toPass({ intervals: [200] });

  // Nobody punches any more.
  await expect(game.getByText('A new best!')).toBeVisible({ timeout: 20_000 });
  const best = await game.locator('#figure').textContent();
  await game.getByRole('button', { name: 'Leave' }).click();
  await expect(page.locator('iframe')).toHaveCount(0);
  await card.click();
  await expect(game.getByText(`Your best: ${best}`)).toBeVisible();
});
