import { readFile } from 'node:fs/promises';
import { expect, test, type Page } from '@playwright/test';
import { buildPage, openBrowser } from './history/open_browser';
import { kill } from './killable_browser';
import { asMember } from './sign_in';

/** How many colours a picture has, in steps of 16: black text on white has 16, a poster over 200. */
async function coloursIn(page: Page, path: string) {
  const address = `data:image/png;base64,${await readFile(path, 'base64')}`;
  return page.evaluate(async (source) => {
    const image = new Image();
    image.src = source;
    await image.decode();
    const drawing = new OffscreenCanvas(image.width, image.height).getContext('2d')!;
    drawing.drawImage(image, 0, 0);
    const { data } = drawing.getImageData(0, 0, image.width, image.height);
    const pixels = new Uint32Array(data.buffer);
    return new Set(pixels.map((pixel) => pixel & 0xf0f0f0f0)).size;
  }, address);
}

test('a report is compared, made into a poster of each kind, and read by a stranger', async ({ page, context }) => {
  test.slow();
  await context.grantPermissions(['clipboard-read', 'clipboard-write']);
  await page.emulateMedia({ reducedMotion: 'reduce' }); // Has style rules of its own, which posters take along.
  await asMember(page);
  await page.goto('/test');
  await page.getByRole('button', { name: '/redeem_training_report', exact: true }).click();
  await page.getByRole('button', { name: '全身热身' }).first().click();
  const report = page.locator('[data-layer="/redeem_training_report_detail"]');
  await expect(report.getByText('This time and the last')).toBeVisible();

  // Styles that were asked for without a connection leave a link that can't be read.
  await page.route('**/lost.css', (route) => route.abort());
  await page.addStyleTag({ url: '/lost.css' }).catch(() => {});
  for (const template of await report.getByRole('group', { name: 'Poster style' }).getByRole('button').all()) {
    await template.click();
    const saving = page.waitForEvent('download');
    await report.getByRole('button', { name: 'Save poster' }).click();
    const poster = await saving;
    expect(poster.suggestedFilename()).toMatch(/^tarvex_report_\d+\.png$/);
    expect(await coloursIn(page, await poster.path())).toBeGreaterThan(150);
  }

  await report.getByRole('button', { name: 'Share a link' }).click();
  await page.getByRole('dialog').getByRole('button', { name: 'Copy link' }).click();
  await expect(page.getByText('Link copied')).toBeVisible();
  const link = await page.evaluate(() => navigator.clipboard.readText());
  const stranger = await context.browser()!.newPage();
  await stranger.goto(link);
  await expect(stranger.getByRole('heading')).toHaveText('全身热身');
  await stranger.close();
});

test('a training of this phone is read from its list down to one segment, and shown to others', async ({ page }) => {
  test.slow();
  await asMember(page);
  await page.goto('/test');
  await page.getByRole('button', { name: 'Add sample trainings' }).click();
  await expect(page.getByText('Added')).toBeVisible();
  await page.getByRole('button', { name: '/training_history', exact: true }).click();
  const list = page.locator('[data-layer="/training_history"]');
  const card = list.getByRole('listitem').filter({ hasText: '燃脂有氧' });
  const { height } = (await card.boundingBox())!;
  await card.click({ position: { x: 150, y: height - 20 } }); // On its summary

  const report = page.locator('[data-layer="/training_history_detail"]');
  const segments = report.getByRole('listitem').filter({ has: page.locator('[aria-expanded]') });
  await expect(segments).toHaveCount(249);
  const open = report.locator('[aria-expanded=true]');
  await expect(open).toHaveCount(1);
  const strip = report.locator('[aria-hidden]:has(> svg polyline)');
  await strip.scrollIntoViewIfNeeded();
  const { width } = (await strip.boundingBox())!;
  await strip.click({ position: { x: width / 2, y: 20 } });
  await expect(open).toHaveText('16:33 – 16:40');
  await expect(open).toBeInViewport();
  await open.click();
  await expect(open).toHaveCount(0);

  await report.getByRole('button', { name: 'Share this report' }).click();
  await expect(page.locator('[data-layer="/training_settlement"]').getByText('燃脂有氧')).toBeVisible();
});

test('the history is whole after the browser was killed in the middle of a write', async () => {
  const profile = test.info().outputPath('profile');
  const script = await buildPage();

  const first = await openBrowser(profile, script);
  await first.page.evaluate(async () => {
    const history = await trainingHistory.open();
    const snapshot = new Blob([new Uint8Array(300_000)]);
    const trainOn = async () => {
      for (let count = 1; ; count++) {
        const session = await history.saveFromReport({ ...trainingHistory.longSession(count * 86_400_000), snapshot });
        document.title = String(count);
        for (const answer of ['AI 1', 'AI 2']) void history.change(session!.id, () => ({ aiSummary: answer }));
      }
    };
    void trainOn();
  });
  await expect(first.page).toHaveTitle(/\d\d/);
  const saved = Number(await first.page.title());
  await kill(first.browser);

  const second = await openBrowser(profile, script);
  const found = await second.page.evaluate(async () => {
    const history = await trainingHistory.open();
    const read = history.listSessions().map(async ({ id, snapshotPath, summaryPreview }) => {
      const detail = await history.load(id);
      const picture = await trainingHistory.files.read(snapshotPath!);
      const isInStep = summaryPreview === (detail?.aiSummary ?? detail?.localSummary);
      return [isInStep, detail?.segments.length, picture?.size];
    });
    return Promise.all(read);
  });
  expect(found.length).toBeGreaterThanOrEqual(Math.min(50, saved));
  expect(found).toEqual(found.map(() => [true, 250, 300_000]));
  await second.browser.close();
});
