import { expect, type Page } from '@playwright/test';

/** Opens the app, agrees and signs a member in, up to the main page. The stand-in's code is the last six digits. */
export async function signIn(page: Page, phone = '13800138000') {
  await refusePermissions(page);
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

/** The home tab asks for notifications and steps, each as soon as it can: whatever a journey does next would meet them. */
export async function refusePermissions(page: Page) {
  const questions = page.getByRole('alertdialog', { name: /permission request|权限请求/i });
  // Not a click: something else, such as the list of simulated devices, may lie above the question.
  await page.addLocatorHandler(questions, (question) =>
    question.getByRole('button', { name: /refuse|拒绝/ }).dispatchEvent('click'),
  );
}
