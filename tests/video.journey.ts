import { createHash } from 'node:crypto';
import { readFileSync } from 'node:fs';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { expect, test, type Page } from '@playwright/test';

const path = '/media/warm_up.mp4';
const md5 = createHash('md5')
  .update(readFileSync(`server${path}`))
  .digest('hex');

test.describe.configure({ timeout: 90_000 }); // Other journeys run beside these and keep the machine busy.

const open = async (page: Page) => {
  await page.goto('/tests/video/');
  await page.waitForFunction(() => 'lessons' in globalThis);
  await page.locator('html').click(); // Browsers play no sound before the first touch.
};

const download = (page: Page, url: string, expectedMd5?: string) =>
  page.evaluate(
    async ([from, digest]) => {
      const address = new URL(from!, location.href).href;
      const video = { cacheKey: 'course:1', sourceUrl: address, expectedMd5: digest };
      return lessons.cache.getOrDownload(address, video, { life: new AbortController().signal });
    },
    [url, expectedMd5],
  );

test('a lesson is kept on the phone and plays from there', async ({ page }) => {
  await open(page);
  expect(await download(page, path, md5)).toMatchObject({ ok: true, data: { md5, fromCache: false } });

  await page.route(`**${path}`, (route) => route.abort());
  await open(page);
  const kept = await download(page, path, md5);
  expect(kept).toMatchObject({ ok: true, data: { fromCache: true } });

  const seen = await page.evaluate(
    async (file) => {
      const session = await lessons.videos.openLocal(file);
      const move = lessons.show(session);
      const { element } = session.player;
      let pauses = 0;
      element.addEventListener('pause', () => pauses++);
      const pictures = (count: number) =>
        new Promise<void>((resolve) => {
          const next = () => (count-- > 0 ? element.requestVideoFrameCallback(next) : resolve());
          next();
        });

      await session.play();
      await session.seekTo(30_000);
      await pictures(3);
      const first = element.getBoundingClientRect();
      move();
      await pictures(3);
      const isInPlace = element.closest('footer') !== null;
      const { positionMs, durationMs } = session;
      session.release();
      return { shape: first.width / first.height, isInPlace, pauses, positionMs, durationMs };
    },
    kept.ok ? kept.data.path : '',
  );
  expect(seen).toEqual({
    shape: expect.closeTo(16 / 9, 1),
    isInPlace: true,
    pauses: 0,
    positionMs: expect.any(Number),
    durationMs: 120_000,
  });
  expect(seen.positionMs).toBeGreaterThan(30_000);
});

test('a full storage or a cut connection leaves nothing half done', async ({ page, context }) => {
  const cutting = createServer((_, response) => {
    response.writeHead(200, { 'access-control-allow-origin': '*', 'content-length': 2_000_000 });
    response.write(Buffer.alloc(1_000_000), () => response.destroy());
  }).listen(0, '127.0.0.1');

  await open(page);
  const { port } = cutting.address() as AddressInfo;
  expect(await download(page, `http://127.0.0.1:${port}/`)).toMatchObject({ ok: false, why: 'connectionLost' });
  cutting.close();

  const browser = await context.newCDPSession(page);
  const { origin } = new URL(page.url());
  await browser.send('Storage.overrideQuotaForOrigin', { origin, quotaSize: 1_000_000 });
  expect(await download(page, path)).toMatchObject({ ok: false, why: 'storageFull' });
  expect(await page.evaluate(() => lessons.files.list('video_cache'))).toEqual([]);
});

test('a damaged video stops neither whoever waits for it nor the stills of others', async ({ page }) => {
  await open(page);
  const seen = await page.evaluate(async () => {
    const { files, stills, videos } = lessons;
    const whole = new Uint8Array(await (await fetch('/media/squat.mp4')).arrayBuffer());
    await files.write('whole.mp4', new Blob([whole]));
    await files.write('damaged.mp4', new Blob([whole.fill(255, whole.length / 2)]));

    const session = await videos.openLocal('damaged.mp4');
    await session.seekTo(5000);
    await session.play().catch(() => {});
    while (session.isReady) await new Promise((resolve) => setTimeout(resolve, 10));
    await session.seekTo(0);
    const again = await session.play().catch(() => 'refused');
    session.release();
    await session.play();

    const pictures: unknown[] = [];
    for (const [video, timeMs] of [
      ['damaged.mp4', 5000],
      ['damaged.mp4', 0],
      ['whole.mp4', 5000],
    ] as const) {
      const picture = await stills.at(video, timeMs);
      pictures.push(picture && Math.round(picture.timestamp / 1000));
      picture?.close();
    }
    return { again, pictures };
  });
  expect(seen).toEqual({ again: 'refused', pictures: [undefined, 0, 5000] });
});
