import { expect, type Page } from '@playwright/test';
import { asMember } from '../sign_in';

/** Signs in to the app with simulated devices. */
export async function simulateDevices(page: Page) {
  await asMember(page);
  return showDevices(page);
}

/** Starts the app again, with them. `open` shows a device's page and connects it. */
export async function showDevices(page: Page) {
  await page.goto('/?devices=simulated');
  const panel = page.getByRole('complementary', { name: 'Simulated devices' });
  const frame = page.locator('[data-layer="/base_device_detail"]');
  await panel.getByRole('button', { name: 'Devices' }).click();
  const open = async (name: string) => {
    await panel.getByLabel('Device', { exact: true }).selectOption(name);
    await panel.getByRole('button', { name: 'Open its page' }).click();
    await page.getByRole('button', { name }).click();
    await expect(frame.getByText('Connected', { exact: true })).toBeVisible();
  };
  return { panel, frame, open };
}
