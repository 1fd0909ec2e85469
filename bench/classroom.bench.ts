import { chromium, type Page } from '@playwright/test';
import type { AddressInfo } from 'node:net';
import { build, preview } from 'vite';
import { findChromium } from '../scripts/chromium.mjs';
import { median } from '../src/platform/numbers';
import { signIn } from '../tests/sign_in';

const outDir = 'node_modules/.cache/bench';
const rounds = 9;

const courses = Array.from({ length: 300 }, (_, index) => ({
  courseCode: `KT${index}`,
  title: `Course ${index}`,
  subtitle: 'As long as most of them are',
  coverUrl: `/media/covers/${index % 2 ? 'yoga_flow' : 'boxing'}.webp?${index}`,
  tags: 'hot\tPopular\t#D2764A\t#FFEFE4',
  durationMin: 20,
  kcal: 120,
  rating: 4.8,
  bodyPart: 'Core',
}));

/** What three hundred courses cost: opening them beside an empty page, and scrolling through them. */
export async function run() {
  await build({ logLevel: 'error', build: { outDir, emptyOutDir: true } });
  const app = await preview({ build: { outDir }, preview: { port: 0, strictPort: false }, logLevel: 'error' });
  const browser = await chromium.launch({ executablePath: findChromium() });
  try {
    const page = await browser.newPage({
      baseURL: `http://127.0.0.1:${(app.httpServer.address() as AddressInfo).port}`,
      viewport: { width: 412, height: 915 },
      serviceWorkers: 'block',
      locale: 'en-GB',
    });
    let sent: object[] = [];
    await page.route('**/appRedeem/favorite*', (route) => route.fulfill({ json: { code: 0, msg: '', data: sent } }));
    await signIn(page);
    await page.goto('/test');
    await page.getByRole('button', { name: '/redeem_favorite' }).waitFor();

    const times: [full: number[], empty: number[]] = [[], []];
    for (let round = 0; round < rounds; round++) {
      for (const [index, data] of [courses, []].entries()) {
        sent = data;
        times[index as 0 | 1].push(await timeToRest(page));
        const layer = page.locator('[data-layer="/redeem_favorite"]');
        await layer.getByRole('button', { name: 'Back' }).click();
        await layer.waitFor({ state: 'detached' });
      }
    }
    const [full, empty] = times.map(median) as [number, number];
    console.log(
      `300 courses: at rest ${full.toFixed(0)} ms after the tap, an empty page ${empty.toFixed(0)} ms: ${(full / empty).toFixed(2)} times`,
    );

    sent = courses;
    await timeToRest(page);
    console.log(`scrolling through them: longest frame ${(await longestFrame(page)).toFixed(0)} ms`);
  } finally {
    await browser.close();
    await app.close();
  }
}

/** From the tap until the page has come in, shows its list or says that it is empty, and has nothing left to do. */
const timeToRest = (page: Page) =>
  page.evaluate(async () => {
    const button = [...document.querySelectorAll('button')].find((one) => one.textContent === '/redeem_favorite')!;
    const start = performance.now();
    button.click();
    const frame = () => new Promise(requestAnimationFrame);
    const isThere = () => {
      const layer = document.querySelector('[data-layer="/redeem_favorite"]');
      const isLoading = !layer?.querySelector('h1') || layer.querySelector('[role=progressbar]');
      return !isLoading && layer!.firstElementChild!.getAnimations().length === 0;
    };
    do await frame();
    while (!isThere());
    await new Promise((resolve) => requestIdleCallback(resolve));
    return performance.now() - start;
  });

const longestFrame = (page: Page) =>
  page.evaluate(async () => {
    const list = document.querySelector('[data-layer="/redeem_favorite"] ul')!.parentElement!;
    let longest = 0;
    let before = await new Promise(requestAnimationFrame);
    while (list.scrollTop + list.clientHeight < list.scrollHeight - 1) {
      list.scrollTop += 150;
      const now = await new Promise(requestAnimationFrame);
      longest = Math.max(longest, now - before);
      before = now;
    }
    return longest;
  });
