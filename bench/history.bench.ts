import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { median } from '../src/platform/numbers';
import { buildPage, openBrowser } from '../tests/history/open_browser';

const rounds = 7;

/** How long people wait for their trainings: fifty of half an hour each, right after the browser was started. */
export async function run() {
  const profile = await mkdtemp(join(tmpdir(), 'history-'));
  const script = await buildPage();
  try {
    const first = await openBrowser(profile, script);
    const bytes = await first.page.evaluate(async () => {
      const history = await trainingHistory.open();
      for (let day = 1; day <= 50; day++) await history.saveFromReport(trainingHistory.longSession(day * 86_400_000));
      return JSON.stringify(history.getDetail(history.listSessions()[0]!.id)).length;
    });
    await first.browser.close();

    const times: { listed: number; loaded: number }[] = [];
    for (let round = 0; round < rounds; round++) {
      const { browser, page } = await openBrowser(profile, script);
      times.push(
        await page.evaluate(async () => {
          const start = performance.now();
          const history = await trainingHistory.open();
          const sessions = history.listSessions();
          const listed = performance.now();
          if (sessions.length !== 50) throw new Error(`${sessions.length} sessions`);
          if (!(await history.load(sessions[0]!.id))) throw new Error('a session is missing');
          return { listed: listed - start, loaded: performance.now() - listed };
        }),
      );
      await browser.close();
    }
    const [listed, loaded] = [times.map((time) => time.listed), times.map((time) => time.loaded)].map(median);
    console.log(`50 sessions of ${(bytes / 1000).toFixed(0)} kB: opened and listed in ${listed!.toFixed(0)} ms`);
    console.log(`one of them read whole in ${loaded!.toFixed(0)} ms`);
  } finally {
    await rm(profile, { recursive: true, force: true });
  }
}
