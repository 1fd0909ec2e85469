import { expect, test } from '@playwright/test';
import { signIn } from './sign_in';

test('equipment is added, renamed and unbound from the tab', async ({ page }) => {
  test.slow();
  await signIn(page, '13800138015');
  await page.getByRole('button', { name: 'AI Devices' }).click();
  const tab = page.locator('[data-layer="/main-page"]');
  await expect(tab).toContainText('0 connected · 3 bound');
  await tab.getByRole('button', { name: 'Machines' }).click();
  await tab.getByRole('button', { name: 'Show all 15' }).click();
  await tab.getByRole('button', { name: 'Add Convertible bike' }).click();

  const plain = page.locator('[data-layer="/nomal_device"]');
  await expect(plain.getByRole('heading', { name: 'Convertible bike' })).toBeVisible();
  await plain.getByRole('button', { name: 'More' }).click();
  await plain.getByRole('menuitemradio', { name: 'Unbind' }).click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Confirm' }).click();
  await expect(plain).toHaveCount(0);
  await expect(tab.getByRole('button', { name: 'Add Convertible bike' })).toBeVisible();

  await tab.getByRole('button', { name: 'Manage devices' }).click();
  const manage = page.locator('[data-layer="/device_manage"]');
  await page.setViewportSize({ width: 412, height: 500 }); // Where not all cards fit, they must keep their buttons.
  await expect(manage.getByRole('button', { name: 'Unbind device' }).first()).toBeInViewport({ ratio: 1 });
  await manage.getByRole('button', { name: 'Rename' }).first().click();
  await page.getByRole('dialog').getByRole('textbox').fill('My rope');
  await page.getByRole('dialog').getByRole('button', { name: 'Confirm' }).click();
  await expect(manage.getByRole('heading', { name: 'My rope' })).toBeVisible();

  await manage.getByRole('button', { name: 'Device information' }).first().click();
  await page.locator('[data-layer="/device_info"]').getByRole('button', { name: 'Unbind' }).click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Confirm' }).click();
  await expect(tab).toContainText('0 connected · 2 bound');
  await expect(manage).toHaveCount(0);
});
