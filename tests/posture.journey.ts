import { expect as impatient, test } from '@playwright/test';
import { findChromium } from '../scripts/chromium.mjs';
import { cameraShowing } from './detection/fake_camera';

/** The detector takes its time on a busy machine. */
const expect = impatient.configure({ timeout: 20_000 });

// Arms go up sideways and down again.
test.use({ launchOptions: { executablePath: findChromium(), args: cameraShowing('exercises', { seconds: 4 }) } });

test('the posture test leads from the camera to a saved report', async ({ page }) => {
  test.slow(); // Sign-in, model and three steps to be seen in.
  await page.goto('/');
  await page.getByRole('dialog').getByRole('checkbox').check();
  await page.getByRole('button', { name: 'Agree and start' }).click();
  await page.getByPlaceholder('phone number').fill('13800138141');
  await page.getByRole('button', { name: 'Send code' }).click();
  await page.getByPlaceholder('code').fill('138141');
  await page.getByRole('checkbox').check();
  await page.getByPlaceholder('code').press('Enter');
  await expect(page.getByRole('navigation')).toBeVisible();

  await page.clock.install();
  await page.goto('/test');
  await page.getByRole('button', { name: '体态初测' }).click();
  await page.getByRole('button', { name: 'Start the check' }).click();
  await expect(page.locator('video')).toBeVisible();
  for (const step of ['01 Stand', '02 Squats', '03 Side arm raises']) {
    await expect(page.getByRole('heading', { name: step })).toBeVisible();
    await page.clock.runFor(4000); // The first seconds aren't measured.
    await page.waitForTimeout(3000);
    await expect(page.getByText("I can't see you")).toBeHidden();
    await page.clock.runFor(1000 * Number(await page.getByRole('timer').innerText()));
  }
  await expect(page.getByText('Saved under')).toBeVisible();
  await expect(page.locator('dl')).toHaveText(/Shoulders.*About level.*Not determined.*Not tested.*(9\d|100) points/);
});
