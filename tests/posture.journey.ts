import { expect, test, type Page } from '@playwright/test';
import { findChromium } from '../scripts/chromium.mjs';
import { cameraShowing } from './detection/fake_camera';
import { signIn } from './sign_in';

// Someone who stands there and moves the raised arms a little.
const camera = cameraShowing('arm_raises', { from: 2, seconds: 1.4 });
test.use({ launchOptions: { executablePath: findChromium(), args: camera } });

/** Resolves when the person was found in some more pictures: the dots on the joints move with each. */
const personSeen = (page: Page) =>
  page.evaluate(async () => {
    const places = new Set<string | null | undefined>([undefined]);
    while (places.size < 6) {
      places.add(document.querySelector('[data-layer="/posture_baseline"] i')?.getAttribute('style'));
      await new Promise(requestAnimationFrame);
    }
  });

test('the posture test leads from the camera to a saved report', async ({ page }) => {
  test.slow();
  await signIn(page);
  await page.clock.install();
  await page.goto('/test');
  await page.getByRole('button', { name: '/posture_baseline' }).click();
  await page.getByRole('button', { name: 'Start the check' }).click();
  await expect(page.locator('video')).toBeVisible();
  for (const step of ['01 Stand', '02 Squats', '03 Side arm raises']) {
    await expect(page.getByRole('heading', { name: step })).toBeVisible();
    await page.clock.runFor(4000); // The first seconds aren't measured.
    await personSeen(page);
    await page.clock.runFor(1000 * Number(await page.getByRole('timer').innerText()));
  }
  await expect(page.getByText('Saved under')).toBeVisible();
  await expect(page.locator('[data-layer="/posture_baseline"] dl')).toHaveText(
    /Shoulders.*About level.*Not determined.*Not tested.*([789]\d|100) pts/,
  );
});
