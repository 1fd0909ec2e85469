import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Page } from '@playwright/test';
import { median } from '../src/platform/numbers';
import { buildPage, openBrowser } from '../tests/history/open_browser';
import { leave, longestFrame, onTestPage, timeToRest } from './open_pages';

const rounds = 7;

export async function run() {
  await measureStore();
  await onTestPage(measureScreens);
}

/** How long people wait for their trainings: fifty of half an hour each, right after the browser was started. */
async function measureStore() {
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

/** What fifty trainings in the list and half an hour in a report cost, beside none and two minutes. */
async function measureScreens(page: Page) {
  const history = '/training_history';
  const openHistory = page.getByRole('button', { name: history, exact: true });
  const timeList = async () => {
    const times = [];
    for (let round = 0; round < rounds; round++) {
      times.push(await timeToRest(openHistory, history));
      await leave(page, history);
    }
    return median(times);
  };
  const emptyMs = await timeList();
  for (let dozen = 0; dozen < 5; dozen++) {
    await page.getByRole('button', { name: 'Add sample trainings' }).click();
    await page.getByText('Added').waitFor();
    await page.getByText('Added').waitFor({ state: 'detached' });
  }
  const fullMs = await timeList();
  console.log(`50 trainings listed: ${fullMs.toFixed(0)} ms, none ${emptyMs.toFixed(0)} ms: ${ratio(fullMs, emptyMs)}`);

  await openHistory.click();
  const reports = page.locator(`[data-layer="${history}"] li button`);
  const report = '/training_history_detail';
  const lessons = [reports.filter({ hasText: '燃脂有氧' }).first(), reports.filter({ hasText: 'Untitled' }).first()];
  const times: number[][] = [[], []];
  for (let round = 0; round < rounds; round++) {
    for (const [index, lesson] of lessons.entries()) {
      times[index]!.push(await timeToRest(lesson, report));
      await leave(page, report);
    }
  }
  const [longMs, shortMs] = times.map(median) as [number, number];
  console.log(
    `report of half an hour: ${longMs.toFixed(0)} ms, of two minutes ${shortMs.toFixed(0)} ms: ${ratio(longMs, shortMs)}`,
  );
  await timeToRest(lessons[0]!, report);
  const scrolled = page.locator(`[data-layer="${report}"] main`);
  console.log(`scrolling through the long one: longest frame ${(await longestFrame(scrolled)).toFixed(0)} ms`);
}

const ratio = (one: number, other: number) => `${(one / other).toFixed(2)} times`;
