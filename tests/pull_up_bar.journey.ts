import { expect, test } from '@playwright/test';
import { signIn } from './sign_in';

test('a pull-up bar counts down to a target, and is ended on the bar itself', async ({ page }) => {
  test.slow();
  await signIn(page);
  await page.goto('/?devices=simulated');
  const panel = page.getByRole('complementary', { name: 'Simulated devices' });
  await panel.getByRole('button', { name: 'Devices' }).click();
  await panel.getByRole('combobox', { name: 'Device' }).selectOption('Hi-GUPE-01');
  await panel.getByRole('button', { name: 'Open its page' }).click();
  await page.getByRole('button', { name: 'Hi-GUPE-01' }).click();

  const frame = page.locator('[data-layer="/base_device_detail"]');
  await frame.getByRole('button', { name: 'Mode switching' }).click();
  await page.getByRole('menuitemradio', { name: 'Rep countdown' }).click();
  await page.getByRole('button', { name: 'Comfirm' }).click();
  await expect(frame).toContainText('10 reps');

  await frame.getByRole('button', { name: 'Start' }).click();
  await expect(frame.getByRole('button', { name: 'Pause' })).toBeVisible();
  await panel.getByRole('textbox', { name: 'Number' }).fill('3');
  await panel.getByRole('button', { name: 'Count' }).click();
  await expect(frame).toContainText('7 reps');

  const ended = page.waitForRequest(/addPushUps/);
  await panel.getByRole('button', { name: 'End' }).click();
  expect((await ended).postDataJSON()).toMatchObject({ deviceType: '单杠', exerciseNumber: 3 });
  await expect(page.locator('[data-layer="CustomSportDialog"]')).toBeVisible();
});
