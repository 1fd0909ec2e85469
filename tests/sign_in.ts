import { expect, type Page } from '@playwright/test';

/** Journeys run side by side: what one binds or deletes, another must not miss. Nobody whose number ends in 1 is new. */
const someMember = () => `137${String(Math.random()).slice(2, 9).padEnd(7, '5')}1`;

/** Opens the app, agrees and signs a member in, up to the main page. */
export async function signIn(page: Page, phone = someMember()) {
  await signInFirst(page, phone);
  await leaveProfileForm(page);
}

/** The same, up to the form for those who are new on a phone. The stand-in's code is the last six digits. */
export async function signInFirst(page: Page, phone: string) {
  await refusePermissions(page);
  await page.goto('/');
  const agreement = page.getByRole('dialog').getByRole('checkbox');
  await agreement.check({ timeout: 20_000 }); // The splash stands for three seconds.
  await page
    .getByRole('dialog')
    .getByRole('button', { name: /Agree and start|同意并/ })
    .click();
  await logIn(page, phone);
}

export async function logIn(page: Page, phone: string) {
  const fields = page.getByRole('textbox');
  await fields.first().fill(phone);
  await fields.nth(1).fill(phone.slice(-6));
  await page.getByRole('checkbox').check();
  await fields.nth(1).press('Enter');
}

/** Whoever is new on a phone is asked who they are. Back leads to the main page. */
export async function leaveProfileForm(page: Page) {
  await expect(page.getByRole('button', { name: /Agree and continue|同意并进入主页/ })).toBeVisible({
    timeout: 20_000,
  });
  await page.evaluate(() => history.back());
  await expect(page.getByRole('navigation')).toBeVisible({ timeout: 20_000 });
}

/** The home tab asks for notifications and then for steps. Nobody gets past its questions without an answer. */
export async function refusePermissions(page: Page) {
  for (const name of [/Notification permission request|通知权限请求/, /Permission Request Letter|权限请求说明/]) {
    await page.addLocatorHandler(page.getByRole('alertdialog', { name }), (question) =>
      question.getByRole('button', { name: /refuse|拒绝/ }).click(),
    );
  }
}
