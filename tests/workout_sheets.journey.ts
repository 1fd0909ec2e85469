import { expect, test } from '@playwright/test';
import { simulateDevices } from './devices/simulated';

test('a workout in sets: set up, rested between, and shared as a picture', async ({ page }) => {
  test.slow();
  await page.addInitScript(() => {
    navigator.canShare = () => true;
    navigator.share = async ({ files } = {}) => {
      const { width, height } = await createImageBitmap(files![0]!);
      document.title = `${files![0]!.type}, ${width / innerWidth} times as wide, ${height > width / 2 ? 'all' : 'cut'}`;
    };
  });
  const { panel, frame, open } = await simulateDevices(page);
  await open('Hi-ZRNQX-01');

  await frame.getByRole('button', { name: 'Mode switching' }).click();
  await page.getByRole('menuitemradio', { name: 'Sets' }).click();
  const setting = page.getByRole('dialog', { name: 'Sets and rest' });
  await setting.getByRole('button', { name: 'Reps per set' }).click();
  const wheel = page.getByRole('listbox', { name: 'Reps per set' });
  await expect(wheel.getByRole('option', { selected: true })).toHaveText('20');
  await wheel.press('Home');
  await expect(wheel.getByRole('option', { selected: true })).toHaveText('1');
  await page.getByRole('dialog', { name: 'Reps per set' }).getByRole('button', { name: 'Confirm' }).click();
  await expect(setting.getByRole('button', { name: 'Reps per set' })).toHaveText('Reps per set1');
  await setting.getByRole('button', { name: 'Confirm' }).click();
  await expect(setting).toBeHidden();

  await frame.getByRole('button', { name: 'Start' }).click();
  await panel.getByRole('button', { name: 'Count' }).click();
  const rest = page.getByRole('dialog', { name: 'Rest left' });
  await expect(rest).toContainText('Set 1 of 6');
  await rest.getByRole('button', { name: '+30 s' }).click();
  await expect(rest.getByRole('timer')).toContainText(/^[45]\d/);
  await page.evaluate(() => history.back());
  await page.keyboard.press('Escape');
  await rest.getByRole('button', { name: 'Next set' }).click();
  await expect(rest).toBeHidden();

  await frame.getByRole('button', { name: 'End' }).click();
  const report = page.getByRole('dialog', { name: "This workout's report" });
  await report.getByRole('button', { name: 'Moments' }).click();
  await expect(page.getByRole('status').getByText('Shared')).toBeVisible();
  await expect(page).toHaveTitle('image/png, 2 times as wide, all');
  await report.getByRole('button', { name: 'Close' }).click();
  await expect(report).toBeHidden();
});
