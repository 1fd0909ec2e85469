import { expect, test } from '@playwright/test';
import { agree, leaveProfileForm, stored } from './sign_in';

test.describe(() => {
  test.use({ serviceWorkers: 'allow' });

  test('whoever signs in with a code is still signed in after a restart without a connection', async ({ page }) => {
    test.slow(); // The service worker fetches the whole app before it can do without a connection.
    await agree(page);
    await page.getByPlaceholder('phone number').fill('13800138000');
    await page.getByRole('button', { name: 'Send code' }).click();
    await expect(page.getByRole('button', { name: /^\d\d$/ })).toBeDisabled();
    await page.getByPlaceholder('code').fill('138000');
    await page.getByRole('checkbox').check();
    await page.getByPlaceholder('code').press('Enter');
    await leaveProfileForm(page);

    await page.evaluate(() => navigator.serviceWorker.ready);
    await page.context().setOffline(true);
    await page.reload();
    await expect(page.getByRole('navigation')).toBeVisible();
  });
});

test('a start that the connection breaks off is tried again', async ({ page }) => {
  await page.route('**/assets/en-*.js', (route) => route.abort(), { times: 1 });
  await page.goto('/');
  await expect(page.getByRole('button', { name: 'Agree and start' })).toBeVisible();
});

test('a number that the browser filled in stays readable while people read the terms', async ({ page }) => {
  await page.goto('/test');
  await page.getByRole('button', { name: '/login' }).click();
  const phone = page.getByPlaceholder('phone number');
  await phone.fill('13800138000');
  const devtools = await page.context().newCDPSession(page);
  await devtools.send('DOM.enable');
  await devtools.send('CSS.enable');
  const { root } = await devtools.send('DOM.getDocument');
  const selector = '[data-layer="/login"] input';
  const { nodeId } = await devtools.send('DOM.querySelector', { nodeId: root.nodeId, selector });
  await devtools.send('CSS.forcePseudoState', { nodeId, forcedPseudoClasses: ['autofill'] });

  await page.getByRole('button', { name: 'Privacy Policy' }).click();
  await expect(phone).toBeHidden();
  await page.getByRole('button', { name: 'Back' }).last().click();
  await expect(phone).toHaveCSS('background-color', 'rgba(255, 255, 255, 0.2)');
});

test('a new account is registered, then takes over the phone number of another', async ({ page }) => {
  const phone = `135${String(Date.now()).slice(-8)}`;
  await page.goto('/test');
  await page.getByRole('button', { name: '/register' }).click();
  await page.getByPlaceholder('user name').fill('小岚');
  await page.getByPlaceholder('phone number').fill(phone);
  await page.getByPlaceholder('code').fill(phone.slice(-6));
  await page.getByPlaceholder('6 to 16').fill('secret_1');
  await page.getByPlaceholder('again').fill('secret_1');
  await page.getByRole('checkbox').check();
  await page.getByRole('button', { name: 'Register' }).click();
  await leaveProfileForm(page);

  await page.goto('/test');
  await page.getByRole('button', { name: '/phone_bind' }).click();
  await page.getByPlaceholder('phone number').fill('13900139000');
  await page.getByPlaceholder('code').fill('139000');
  await page.getByRole('button', { name: 'Bind', exact: true }).click();
  await page.getByRole('button', { name: 'Bind anyway' }).click();
  await expect(page.getByText('log in to this new account')).toContainText('小岚');
  await page.getByRole('button', { name: 'Bind anyway' }).last().click();
  await expect(page.getByRole('button', { name: 'AI Coach' })).toBeVisible();
  expect(await stored(page)).toMatch(/13900139000/);
});
