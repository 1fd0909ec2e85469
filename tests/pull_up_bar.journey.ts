import { expect, test } from '@playwright/test';
import { simulateDevices } from './devices/simulated';

test('a pull-up bar counts down to a target, and ends the workout there', async ({ page }) => {
  test.slow();
  const { panel, frame, open } = await simulateDevices(page);
  await open('Hi-GUPE-01');
  await frame.getByRole('button', { name: 'Mode switching' }).click();
  await page.getByRole('menuitemradio', { name: 'Rep countdown' }).click();
  await page.getByRole('button', { name: 'Confirm' }).click();
  await expect(frame).toContainText('10 times');

  await frame.getByRole('button', { name: 'Start' }).click();
  await expect(frame.getByRole('button', { name: 'Pause' })).toBeVisible();
  await panel.getByRole('textbox', { name: 'Number' }).fill('3');
  await panel.getByRole('button', { name: 'Count' }).click();
  await expect(frame).toContainText('7 times');

  const ended = page.waitForRequest(/addPushUps/);
  await panel.getByRole('textbox', { name: 'Number' }).fill('7');
  await panel.getByRole('button', { name: 'Count' }).click();
  expect((await ended).postDataJSON()).toMatchObject({ deviceType: '单杠', exerciseNumber: 10 });
  await expect(page.locator('[data-layer="CustomSportDialog"]')).toBeVisible();
});
