import { expect, test, type Page } from '@playwright/test';
import { phoneLock } from './phone_lock';
import { signIn } from './sign_in';

const expectApp = (window: Page) => expect(window.getByRole('navigation')).toBeVisible();
const expectOther = (window: Page) => expect(window.getByText('The app is open in another window.')).toBeVisible();

test('only one window at a time is the app, and none that nobody looks at', async ({ page, context }) => {
  await signIn(page);
  const second = await context.newPage();
  await second.goto('/');
  await expectOther(second);
  await second.getByRole('button', { name: 'Use here' }).click();
  await expectApp(second);
  await expectOther(page);

  const phone = await phoneLock(page);
  await phone.lock();
  await second.close();
  const inTheWay = async () => Object.values(await navigator.locks.query()).flat().length;
  await expect.poll(() => page.evaluate(inTheWay)).toBe(0);
  await phone.unlock();
  await expectApp(page);
});

test('a window that the browser has frozen keeps nobody out', async ({ page, context }) => {
  await signIn(page);
  const devTools = await context.newCDPSession(page);
  await devTools.send('Page.setWebLifecycleState', { state: 'frozen' });
  const second = await context.newPage();
  await second.goto('/');
  await second.getByRole('button', { name: 'Use here' }).click();
  await expectApp(second);
  await devTools.send('Page.setWebLifecycleState', { state: 'active' });
  await expectOther(page);
});

test('who blocks all site data reads why there is no app', async ({ page }) => {
  await page.addInitScript(() => {
    const refuse = () => new DOMException('Access is denied for this document.', 'SecurityError');
    LockManager.prototype.request = () => Promise.reject(refuse());
    IDBFactory.prototype.open = () => {
      throw refuse();
    };
  });
  await page.goto('/');
  await expect(page.getByText('The app cannot store anything in this browser.')).toBeVisible();
});
