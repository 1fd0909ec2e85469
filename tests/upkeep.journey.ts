import { expect, test } from '@playwright/test';
import { simulateDevices } from './devices/simulated';

test('a rope gets its new firmware, and a bike its Wi-Fi', async ({ page }) => {
  test.slow();
  const { panel, frame, open } = await simulateDevices(page);
  const togglePanel = () => panel.getByRole('button', { name: 'Devices' }).click();

  await open('ZRN-LLTS-01');
  const offer = page.getByRole('alertdialog', { name: 'New firmware prompt' });
  await expect(async () => {
    await panel.getByRole('button', { name: 'Older firmware' }).click(); // Heard once the rope has told its type.
    await expect(offer).toBeVisible({ timeout: 500 });
  }).toPass();
  await offer.getByRole('button', { name: 'Confirm' }).click();
  const update = page.locator('[data-layer="/ota"]');
  await update.getByRole('button', { name: 'Update Now' }).click();
  await expect(update.getByRole('button', { name: 'Updating' })).toBeDisabled();
  await page.getByText('Update successful').waitFor(); // Soon gone again: looked for in every frame.
  await expect(update).toHaveCount(0);
  await page.goBack();
  await expect(frame).toBeHidden();

  await open('Hi-ZRNBEL-01');
  await togglePanel(); // It would lie above the page.
  await frame.getByRole('button', { name: 'Online', exact: true }).click();
  const wifi = page.locator('[data-layer="/softap_provision"]');
  await wifi.getByRole('button', { name: 'Clear credentials' }).click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Reset' }).click();
  await expect(wifi.getByRole('textbox', { name: 'Wi-Fi name' })).toHaveValue('Home');
  await wifi.getByLabel('Wi-Fi password').fill('sunflower');
  await wifi.getByRole('button', { name: 'Next' }).click();
  await togglePanel();
  await panel.getByRole('button', { name: "Phone: join the bike's hotspot" }).click();
  await wifi.getByRole('button', { name: 'Done' }).click();
  await expect(frame.getByRole('button', { name: 'Online', exact: true })).toBeVisible();
});
