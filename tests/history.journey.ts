import { expect, test } from '@playwright/test';
import { buildPage, openBrowser } from './history/open_browser';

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
  const closed = first.browser.waitForEvent('close');
  const devTools = await first.browser.browser()!.newBrowserCDPSession();
  void devTools.send('Browser.crash').catch(() => {});
  await closed;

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
