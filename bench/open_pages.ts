import type { AddressInfo } from 'node:net';
import { chromium, type CDPSession, type Locator, type Page } from '@playwright/test';
import { build, preview, type Plugin } from 'vite';
import { findChromium } from '../scripts/chromium.mjs';
import { signIn } from '../tests/sign_in';

/** Runs a measurement in the built app, as a member on "/test", from where all screens can be opened. */
export async function onTestPage(
  measure: (page: Page) => Promise<void>,
  plugins: Plugin[] = [],
  browserArguments: string[] = [],
) {
  const outDir = 'node_modules/.cache/bench/pages';
  await build({ logLevel: 'error', plugins, build: { outDir, emptyOutDir: true } });
  const app = await preview({ build: { outDir }, preview: { port: 0, strictPort: false }, logLevel: 'error' });
  const browser = await chromium.launch({ executablePath: findChromium(), args: browserArguments });
  try {
    const page = await browser.newPage({
      baseURL: `http://127.0.0.1:${(app.httpServer.address() as AddressInfo).port}`,
      viewport: { width: 412, height: 915 },
      serviceWorkers: 'block',
      locale: 'en-GB',
    });
    await signIn(page);
    await page.goto('/test');
    await measure(page);
  } finally {
    await browser.close();
    await app.close();
  }
}

/** From the tap until the page has come in, shows its content or says that there is none, and has nothing left to do. */
export function timeToRest(button: Locator, name: string) {
  return button.evaluate(async (element: HTMLElement, page) => {
    const start = performance.now();
    element.click();
    const frame = () => new Promise(requestAnimationFrame);
    const isThere = () => {
      const layer = document.querySelector(`[data-layer="${page}"]`);
      const isLoading = !layer?.querySelector('h1') || layer.querySelector('[role=progressbar]');
      return !isLoading && layer!.firstElementChild!.getAnimations().length === 0;
    };
    do await frame();
    while (!isThere());
    await new Promise((resolve) => requestIdleCallback(resolve));
    return performance.now() - start;
  }, name);
}

export async function leave(page: Page, name: string) {
  const layer = page.locator(`[data-layer="${name}"]`);
  await layer.getByRole('button', { name: 'Back' }).click();
  await layer.waitFor({ state: 'detached' });
}

/** Since the page was opened; `ThreadTime` leaves out what other programs took. Needs "Performance.enable" before. */
export async function mainThreadSeconds(devtools: CDPSession, counted: 'TaskDuration' | 'ThreadTime' = 'TaskDuration') {
  const { metrics } = await devtools.send('Performance.getMetrics');
  return metrics.find(({ name }) => name === counted)!.value;
}

/** While someone scrolls quickly to the end. The calmest of five times, as other programs make frames long too. */
export const longestFrame = (scrolled: Locator) =>
  scrolled.evaluate(async (element) => {
    const longest = [];
    for (let time = 0; time < 5; time++) {
      const frames = [];
      element.scrollTop = 0;
      let before = await new Promise<number>(requestAnimationFrame);
      while (element.scrollTop + element.clientHeight < element.scrollHeight - 1) {
        element.scrollTop += 150;
        const now = await new Promise<number>(requestAnimationFrame);
        frames.push(now - before);
        before = now;
      }
      longest.push(Math.max(...frames));
    }
    return Math.min(...longest);
  });
