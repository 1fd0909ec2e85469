import { expect, test } from '@playwright/test';
import { buildPart, emptyPage, kill, openEmptyBrowser, serveEmptyPage } from './killable_browser';

const buildDisk = () => buildPart('src/platform/web/disk.ts');

test('what was stored is whole after the browser was killed in the middle of a write', async () => {
  const code = await buildDisk();

  /** Opens the browser, reads what the last run left, and writes on without end. */
  const start = async () => {
    const { browser, page } = await openEmptyBrowser(test.info().outputPath('profile'));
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
  await kill(first.browser);

  const second = await start();
  const { round } = JSON.parse(second.found.record) as { round: number };
  expect(second.found.steps).toBeGreaterThanOrEqual(written);
  expect([second.found.steps, second.found.steps + 1]).toContain(round); // Written first, so never behind.
  await second.browser.close();
});

test('what a page has written is kept although the page is killed before it hears of that', async ({ context }) => {
  const code = await buildDisk();
  await serveEmptyPage(context);
  const open = async () => {
    const page = await context.newPage();
    await page.goto(emptyPage);
    const disk = await page.evaluateHandle(async (source) => {
      const script = URL.createObjectURL(new Blob([source], { type: 'text/javascript' }));
      const opened = ((await import(script)) as typeof import('../src/platform/web/disk')).indexedDb('app');
      await opened.readAll();
      return opened;
    }, code);
    return { page, disk };
  };

  const { page, disk } = await open();
  const killed = page.waitForEvent('crash');
  const devTools = await context.newCDPSession(page);
  await disk.evaluate((opened) => {
    setTimeout(() => {
      void opened.write({ TODAY_STEPS: 7 });
      setTimeout(() => {
        for (;;); // Busy until the end
      });
    });
  });
  await new Promise((resolve) => setTimeout(resolve, 500));
  void devTools.send('Page.crash').catch(() => {});
  await killed;
  const later = await open();
  expect(await later.disk.evaluate(async (opened) => (await opened.readAll()).get('TODAY_STEPS'))).toBe(7);
});

test('where one window can open nothing any more, the app goes on in a frame', async ({ context, page }) => {
  const code = await buildDisk();
  await serveEmptyPage(context);
  /** The first as on a full disk, the second as after the browser has deleted everything */
  for (const [steps, refusal] of [undefined, 'UnknownError'].entries()) {
    await page.goto(emptyPage);
    const kept = await page.evaluate(
      async ([source, name, value]) => {
        const script = URL.createObjectURL(new Blob([source], { type: 'text/javascript' }));
        const disk = ((await import(script)) as typeof import('../src/platform/web/disk')).indexedDb('app');
        const open = () => {
          const request = { readyState: 'pending', error: new DOMException('', name), onerror() {} };
          if (name) queueMicrotask(() => request.onerror());
          return request;
        };
        Object.assign(indexedDB, { open });
        await disk.readAll();
        await disk.write({ TODAY_STEPS: value });
        return (await disk.readAll()).get('TODAY_STEPS');
      },
      [code, refusal, steps] as const,
    );
    expect(kept).toBe(steps);
  }
});
