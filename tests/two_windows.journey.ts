import { mkdir, writeFile } from 'node:fs/promises';
import { chromium, expect, test, type Page } from '@playwright/test';
import { findChromium } from '../scripts/chromium.mjs';
import { signIn } from './sign_in';

const expectApp = (window: Page) => expect(window.getByRole('navigation')).toBeVisible();
const expectOther = (window: Page) => expect(window.getByText('The app is open in another window.')).toBeVisible();

/** To a page that is driven from outside, the browser always says that somebody looks at it. */
const show = (window: Page, value: 'visible' | 'hidden') =>
  window.evaluate((state) => {
    Object.defineProperty(document, 'visibilityState', { configurable: true, value: state });
    document.dispatchEvent(new Event('visibilitychange'));
  }, value);

test('only one window at a time is the app, and none that nobody looks at', async ({ page, context }) => {
  await signIn(page);
  const second = await context.newPage();
  await second.goto('/');
  await expectOther(second);
  await second.getByRole('button', { name: 'Use here' }).click();
  await expectApp(second);
  await expectOther(page);

  await show(page, 'hidden');
  await second.close();
  const inTheWay = async () => Object.values(await navigator.locks.query()).flat().length;
  await expect.poll(() => page.evaluate(inTheWay)).toBe(0);
  await show(page, 'visible');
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

test('who blocks all site data reads why there is no app', async ({ baseURL }) => {
  const profile = test.info().outputPath('profile');
  await mkdir(`${profile}/Default`, { recursive: true });
  const blocked = { profile: { default_content_setting_values: { cookies: 2 } } };
  await writeFile(`${profile}/Default/Preferences`, JSON.stringify(blocked));
  const browser = await chromium.launchPersistentContext(profile, { executablePath: findChromium(), locale: 'en-GB' });
  const page = browser.pages()[0]!;
  await page.goto(baseURL!);
  await expect(page.getByText('The app cannot store anything in this browser.')).toBeVisible();
  await browser.close();
});
