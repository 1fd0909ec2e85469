import { expect, test } from '@playwright/test';
import { signIn } from './sign_in';

test('a game is played by shaking the phone', async ({ page }) => {
  test.slow(); // A round takes its time.
  await signIn(page);
  await page.getByRole('navigation').getByRole('button', { name: 'Fitness Games' }).click();
  await page.getByRole('button', { name: 'Space Boxing' }).click();
  const game = page.frameLocator('iframe');
  await game.getByRole('button', { name: 'Play' }).click();

  // Shakes the phone until something was hit; then nobody punches any more.
  await game.locator('#score').evaluate((score) => {
    let isUp = false;
    const shaking = setInterval(() => {
      if (Number(score.textContent) > 0) clearInterval(shaking);
      isUp = !isUp;
      const pull = { x: 0, y: isUp ? 12 : 0, z: 9.8 };
      dispatchEvent(Object.assign(new Event('devicemotion'), { accelerationIncludingGravity: pull }));
    }, 50);
  });
  await expect(game.getByRole('button', { name: 'Play again' })).toBeVisible({ timeout: 60_000 });
  await expect(game.locator('#figure')).toHaveText(/^[1-9]/);
  await game.getByRole('button', { name: 'Leave' }).click();
  await expect(page.locator('iframe')).toHaveCount(0);
});
