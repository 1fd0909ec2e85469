import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { gzipSync } from 'node:zlib';
import { chromium, type Browser, type Response } from '@playwright/test';
import { build, preview } from 'vite';
import { findChromium } from '../scripts/chromium.mjs';
import { median } from '../src/platform/numbers';

const outDir = 'node_modules/.cache/bench';
const rounds = 15;

/** What the first screen costs: its script, and how much later than an empty page something is seen. */
export async function run() {
  await build({ logLevel: 'error', build: { outDir, emptyOutDir: true } });
  const app = await preview({ build: { outDir }, preview: { port: 0, strictPort: false }, logLevel: 'error' });
  const empty = createServer((_, response) => {
    response.setHeader('content-type', 'text/html').end('<!doctype html><title>-</title><p>-</p>');
  }).listen(0, '127.0.0.1');
  const browser = await chromium.launch({ executablePath: findChromium() });
  try {
    const appUrl = `http://127.0.0.1:${(app.httpServer.address() as AddressInfo).port}/`;
    const emptyUrl = `http://127.0.0.1:${(empty.address() as AddressInfo).port}/`;
    console.log(`script until the first screen: ${((await scriptBytes(browser, appUrl)) / 1000).toFixed(1)} kB (gzip)`);

    const paints: [app: number[], empty: number[]] = [[], []];
    for (let round = 0; round < rounds; round++) {
      paints[0].push(await firstPaint(browser, appUrl));
      paints[1].push(await firstPaint(browser, emptyUrl));
    }
    const [appMs, emptyMs] = paints.map(median) as [number, number];
    console.log(
      `first paint: ${appMs.toFixed(0)} ms, of an empty page ${emptyMs.toFixed(0)} ms: ${(appMs / emptyMs).toFixed(2)} times`,
    );
  } finally {
    await browser.close();
    await app.close();
    empty.close();
  }
}

async function scriptBytes(browser: Browser, url: string) {
  const page = await browser.newPage({ serviceWorkers: 'block' });
  const scripts: Response[] = [];
  page.on('response', (response) => response.request().resourceType() === 'script' && scripts.push(response));
  await page.goto(url);
  await page.locator('[data-layer="/index"] main').waitFor();
  const bodies = await Promise.all(scripts.map((script) => script.body()));
  await page.close();
  return bodies.reduce((sum, body) => sum + gzipSync(body).length, 0);
}

async function firstPaint(browser: Browser, url: string) {
  const page = await browser.newPage({ serviceWorkers: 'block' });
  await page.goto(url);
  const start = await page.evaluate(
    () =>
      new Promise<number>((resolve) =>
        new PerformanceObserver((list) => resolve(list.getEntries()[0]!.startTime)).observe({
          type: 'paint',
          buffered: true,
        }),
      ),
  );
  await page.close();
  return start;
}
