import { expect, test } from '@playwright/test';
import { asMember } from './sign_in';

test('a rope found nearby and a scale chosen by hand are bound', async ({ page }) => {
  test.slow();
  await asMember(page, '13800150000');
  await page.goto('/?devices=simulated');
  await page.getByRole('button', { name: 'AI Devices' }).click();
  const tab = page.locator('[data-layer="/main-page"]');
  await tab.getByRole('button', { name: 'Add Device', exact: true }).click();
  await page.getByRole('button', { name: 'Hi-UMCA-01' }).click();
  await page.getByRole('button', { name: 'Bind' }).click();

  const rope = page.locator('[data-layer="/base_device_detail"]');
  await rope.getByRole('button', { name: 'Disconnected' }).click(); // Chosen once, it isn't asked for again.
  await expect(rope.getByRole('heading', { name: 'Connected' })).toBeVisible();
  await rope.getByRole('button', { name: 'Back' }).click();
  await expect(tab).toContainText('1 connected · 1 bound');

  await tab.getByRole('button', { name: 'Add Device', exact: true }).click();
  await page.getByRole('button', { name: 'Cancel' }).click();
  await page.getByRole('button', { name: 'Add manually' }).click();
  await page.getByRole('searchbox').fill('scale');
  await page.getByRole('button', { name: 'Body scale', exact: true }).click();

  const scale = page.locator('[data-layer="/weight_bind"]');
  await expect(scale).toContainText('Keep tapping the scale');
  const panel = page.getByRole('complementary', { name: 'Simulated devices' });
  await panel.getByRole('button', { name: 'Devices' }).click();
  await panel.getByRole('combobox').selectOption({ label: 'Body scale · tizhi-01' });
  await panel.getByRole('button', { name: 'Step on' }).click();
  await expect(scale).toContainText('62.5');
  await scale.getByRole('button', { name: 'Confirm binding' }).click();
  await expect(page.locator('[data-layer="/weight_detail"]')).toBeVisible();
});
