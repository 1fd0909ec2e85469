import { expect, test } from '@playwright/test';
import { simulateDevices } from './devices/simulated';

test('a jump rope is connected, counts a workout and outlives a lost link', async ({ page }) => {
  test.slow();
  const { panel, frame, open } = await simulateDevices(page);
  await open('Hi-UMCA-01');
  await frame.getByRole('button', { name: 'Mode switching' }).click();
  await page.getByRole('menuitemradio', { name: 'Rep countdown' }).click();
  await page.getByRole('button', { name: 'Comfirm' }).click();
  await expect(frame).toContainText('200 times');

  await frame.getByRole('button', { name: 'Start' }).click();
  await expect(frame.getByRole('button', { name: 'Pause' })).toBeVisible();
  await panel.getByRole('button', { name: 'Count' }).click();
  await expect(frame).toContainText(/18\d times/);

  await panel.getByRole('button', { name: 'Lose the link' }).click();
  await expect(page.getByRole('alertdialog', { name: 'Connection failed' })).toBeVisible();
  await page.getByRole('button', { name: 'Reconnect' }).click();
  await expect(page.getByRole('alertdialog')).toBeHidden();
  await expect(frame.getByRole('heading', { name: 'Connected' })).toBeVisible();

  await frame.getByRole('button', { name: 'End' }).click();
  const ended = page.waitForRequest(/addPushUps/);
  await page.getByRole('alertdialog').getByRole('button', { name: 'Comfirm' }).click();
  expect((await ended).postDataJSON()).toMatchObject({ deviceType: '焰跃跳绳' });
  await expect(page.locator('[data-layer="LLSportDialog"]')).toBeVisible();
});
