import { chromium, type BrowserContext } from '@playwright/test';
import { build, type Rolldown } from 'vite';
import { findChromium } from '../scripts/chromium.mjs';

export const emptyPage = 'http://localhost/';

/** A part of the app as one script, without the app around it */
export async function buildPart(entry: string): Promise<string> {
  const [built] = (await build({
    configFile: false,
    logLevel: 'error',
    build: { write: false, lib: { entry, formats: ['es'] } },
  })) as Rolldown.RolldownOutput[];
  return built!.output[0].code;
}

export const serveEmptyPage = (browser: BrowserContext) =>
  browser.route(emptyPage, (route) => route.fulfill({ contentType: 'text/html', body: '<body>' }));

/** Starts a browser that keeps its data in `profile`, with an empty page. */
export async function openEmptyBrowser(profile: string) {
  const browser = await chromium.launchPersistentContext(profile, { executablePath: findChromium() });
  await serveEmptyPage(browser);
  const page = browser.pages()[0]!;
  await page.goto(emptyPage);
  return { browser, page };
}

/** Ends the browser in the middle of whatever it does. */
export async function kill(browser: BrowserContext) {
  const closed = browser.waitForEvent('close');
  const devTools = await browser.browser()!.newBrowserCDPSession();
  void devTools.send('Browser.crash').catch(() => {});
  await closed;
}
