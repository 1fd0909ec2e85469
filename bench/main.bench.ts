import type { AddressInfo } from 'node:net';
import { chromium, type Browser, type Page } from '@playwright/test';
import { build, preview, type Plugin } from 'vite';
import { findChromium } from '../scripts/chromium.mjs';
import { signIn } from '../tests/sign_in';

const rounds = 7;

/** Stands in the place of what the tab is made of. The others come later. */
const emptyTabs: Plugin = {
  name: 'empty tabs',
  enforce: 'pre',
  load(id) {
    const [, name] = /areas\/(\w+_tab|use_home)\.tsx?$/.exec(id) ?? [];
    if (!name) return undefined;
    const word = name.replace(/(^|_)[a-z]/g, (letters) => letters.at(-1)!.toUpperCase());
    return name === 'use_home' ? 'export const useHome = () => {};' : `export const ${word} = () => <h1>Empty</h1>;`;
  },
};

/** How long the main page takes from the end of the splash until the chosen tab can be used, beside an empty one. */
export async function run() {
  const browser = await chromium.launch({ executablePath: findChromium() });
  const apps = [await serve('tabs', []), await serve('empty_tabs', [emptyTabs])];
  try {
    const pages = [];
    for (const { address } of apps) pages.push(await openSignedIn(browser, address));
    const times: number[][] = [[], []];
    for (let round = 0; round < rounds; round++) {
      for (const [index, page] of pages.entries()) times[index]!.push(await timeToUse(page));
    }
    // The calmest start of each, as other programs take their time too.
    const [full, empty] = times.map((all) => Math.min(...all)) as [number, number];
    console.log(
      `chosen tab: ${full.toFixed(0)} ms after the splash, an empty one ${empty.toFixed(0)} ms: ${(full / empty).toFixed(2)} times`,
    );
  } finally {
    await browser.close();
    for (const { app } of apps) await app.close();
  }
}

async function serve(name: string, plugins: Plugin[]) {
  const outDir = `node_modules/.cache/bench/${name}`;
  await build({ logLevel: 'error', plugins, build: { outDir, emptyOutDir: true } });
  const app = await preview({ build: { outDir }, preview: { port: 0, strictPort: false }, logLevel: 'error' });
  return { app, address: `http://127.0.0.1:${(app.httpServer.address() as AddressInfo).port}` };
}

async function openSignedIn(browser: Browser, baseURL: string) {
  const page = await browser.newPage({
    baseURL,
    viewport: { width: 412, height: 915 },
    serviceWorkers: 'block',
    locale: 'en-GB',
  });
  await signIn(page);
  await page.addInitScript(() => {
    const isThere = (layer: string) => document.querySelector(`[data-layer="${layer}"]`) !== null;
    new MutationObserver((_, observer) => {
      if (!isThere('/main-page')) return;
      observer.disconnect();
      const start = performance.now();
      const look = () => {
        const isUsable = !isThere('/index') && document.querySelector('main:not([hidden]) h1');
        if (isUsable) requestIdleCallback(() => (document.documentElement.title = String(performance.now() - start)));
        else requestAnimationFrame(look);
      };
      look();
    }).observe(document, { childList: true, subtree: true });
  });
  return page;
}

async function timeToUse(page: Page) {
  await page.goto('/');
  const time = await page.waitForFunction(() => document.documentElement.title);
  return Number(await time.jsonValue());
}
