import { expect, type Page } from '@playwright/test';

/** Opens the app, agrees and signs a member in, up to the main page. The stand-in's code is the last six digits. */
export async function signIn(page: Page, phone = '13800138000') {
  await page.goto('/');
  const agreement = page.getByRole('dialog').getByRole('checkbox');
  await agreement.check({ timeout: 20_000 }); // The splash stands for three seconds.
  await page
    .getByRole('dialog')
    .getByRole('button', { name: /Agree and start|同意并/ })
    .click();
  const fields = page.getByRole('textbox');
  await fields.first().fill(phone);
  await fields.nth(1).fill(phone.slice(-6));
  await page.getByRole('checkbox').check();
  await fields.nth(1).press('Enter');
  await expect(page.getByRole('navigation')).toBeVisible();
}
