import { chromium, expect, test } from '@playwright/test';
import { build, type Rolldown } from 'vite';
import { findChromium } from '../scripts/chromium.mjs';

const address = 'http://localhost/';

test('what was stored is whole after the browser was killed in the middle of a write', async () => {
  const [built] = (await build({
    configFile: false,
    logLevel: 'error',
    build: { write: false, lib: { entry: 'src/platform/web/disk.ts', formats: ['es'] } },
  })) as Rolldown.RolldownOutput[];
  const { code } = built!.output[0];

  /** Opens the browser, reads what the last run left, and writes on without end. */
  const start = async () => {
    const browser = await chromium.launchPersistentContext(test.info().outputPath('profile'), {
      executablePath: findChromium(),
    });
    const page = browser.pages()[0]!;
    await page.route(address, (route) => route.fulfill({ contentType: 'text/html', body: '<body>' }));
    await page.goto(address);
    const found = await page.evaluate(async (source) => {
      const script = URL.createObjectURL(new Blob([source], { type: 'text/javascript' }));
      const { indexedDb } = (await import(script)) as typeof import('../src/platform/web/disk');
      const disk = indexedDb('app');
      const values = await disk.readAll();
      const writeOn = async () => {
        for (let round = 1; ; round++) {
          void disk.write({ LOGIN_RESPONSE: JSON.stringify({ round, filler: 'x'.repeat(200_000) }) });
          await disk.write({ TODAY_STEPS: round });
          document.title = String(round);
        }
      };
      void writeOn();
      return { record: values.get('LOGIN_RESPONSE') as string, steps: values.get('TODAY_STEPS') as number };
    }, code);
    return { browser, page, found };
  };

  const first = await start();
  await expect(first.page).toHaveTitle(/\d\d/);
  const written = Number(await first.page.title());
  const closed = first.browser.waitForEvent('close');
  const devTools = await first.browser.browser()!.newBrowserCDPSession();
  void devTools.send('Browser.crash').catch(() => {});
  await closed;

  const second = await start();
  const { round } = JSON.parse(second.found.record) as { round: number };
  expect(second.found.steps).toBeGreaterThanOrEqual(written);
  expect([second.found.steps, second.found.steps + 1]).toContain(round); // Written first, so never behind.
  await second.browser.close();
});
