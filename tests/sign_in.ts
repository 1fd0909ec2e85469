import { expect, type Page } from '@playwright/test';
import { signatures, strToMd5 } from '../src/backend/signatures';

/** Journeys run side by side: what one binds or deletes, another must not miss. Nobody whose number ends in 1 is new. */
export const someMember = () => `137${String(Math.random()).slice(2, 9).padEnd(7, '5')}1`;

/** Opens the main page as somebody who signed in on this phone before. */
export async function signIn(page: Page, phone = someMember()) {
  await asMember(page, phone);
  await page.goto('/');
  // Measurements come this way, too, without the patience of the journeys: the splash stands for three seconds.
  await expect(page.getByRole('navigation')).toBeVisible({ timeout: 30_000 });
}

/** Whatever is opened next, this member is signed in there. The stand-in's code is the last six digits of the number. */
export async function asMember(page: Page, phone = someMember()) {
  await refusePermissions(page);
  const query = new URLSearchParams({ phone, code: phone.slice(-6) });
  const [nonce, timestamp] = [1, Date.now()];
  const md5 = strToMd5(signatures(query, nonce, timestamp, 'get'));
  const headers = { nonce: String(nonce), timestamp: String(timestamp), md5 };
  const answer = await page.request.get(`/fit/app/user/codeLogin?${query}`, { headers });

  const { data } = await answer.json();
  await keep(page, { LOGIN_RESPONSE: JSON.stringify(data), IS_FIRST: false, IS_FIRST_USE: false });
}

/** Puts values where the app will find them. Playwright's `setStorageState` may end before the browser has them all. */
async function keep(page: Page, values: Record<string, unknown>) {
  const other = await page.context().newPage();
  await other.route('/', (route) => route.fulfill({ contentType: 'text/html', body: '' }));
  await other.goto('/');
  await other.evaluate(
    (kept) =>
      new Promise((resolve, reject) => {
        const request = indexedDB.open('app', 1);
        request.onupgradeneeded = () => {
          const store = request.result.createObjectStore('values');
          for (const [key, value] of Object.entries(kept)) store.put(value, key);
        };
        request.onsuccess = () => resolve(null); // Comes only when all of that is kept.
        request.onerror = reject;
      }),
    values,
  );
  await other.close();
}

/** Opens the app, agrees and signs in by hand, up to the form for those who are new on a phone. */
export async function signInFirst(page: Page, phone: string) {
  await agree(page);
  await logIn(page, phone);
}

/** Opens the app for the first time, up to the login. */
export async function agree(page: Page) {
  await refusePermissions(page);
  await page.goto('/');
  await page.getByRole('dialog').getByRole('checkbox').check();
  await page
    .getByRole('dialog')
    .getByRole('button', { name: /Agree and start|同意并/ })
    .click();
}

/** Everything that the browser keeps for the app, but for files */
export const stored = async (page: Page) => JSON.stringify(await page.context().storageState({ indexedDB: true }));

export async function logIn(page: Page, phone: string) {
  const login = page.locator('[data-layer="/login"]'); // What lay above it may still be on its way out.
  const fields = login.getByRole('textbox');
  await fields.first().fill(phone);
  await fields.nth(1).fill(phone.slice(-6));
  await login.getByRole('checkbox').check();
  await fields.nth(1).press('Enter');
}

/** Whoever is new on a phone is asked who they are. Back leads to the main page. */
export async function leaveProfileForm(page: Page) {
  await expect(page.getByRole('button', { name: /Agree and continue|同意并进入主页/ })).toBeVisible();
  await page.evaluate(() => history.back());
  const main = page.locator('[data-layer="/main-page"]'); // What lay under it may still be on its way out.
  await expect(main.getByRole('navigation')).toBeVisible();
}

/** The home tab asks for notifications and then for steps. Nobody gets past its questions without an answer. */
async function refusePermissions(page: Page) {
  for (const name of [/Notification permission request|通知权限请求/, /Permission Request Letter|权限请求说明/]) {
    await page.addLocatorHandler(page.getByRole('alertdialog', { name }), async (question) => {
      const refusal = question.getByRole('button', { name: /refuse|拒绝/ }).click();
      await Promise.race([refusal, question.waitFor({ state: 'hidden' })]); // Another page may just be covering it.
    });
  }
}
