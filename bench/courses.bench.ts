import type { Page } from '@playwright/test';
import { mainThreadSeconds, onTestPage } from './open_pages';

const seconds = 6;
const rounds = 3;

const emptyPage = `<!doctype html><body style="margin:0;background:#000">
  <video src="/media/side_raise.mp4" autoplay muted loop style="width:100vh;rotate:90deg"></video>`;

/** What the session of a course does while its clip is counted, beside the same clip in an empty page */
export const run = () =>
  onTestPage(async (page) => {
    await page.route('**/empty-page', (route) => route.fulfill({ contentType: 'text/html', body: emptyPage }));
    const busy = { counting: 0, empty: 0 };
    for (let round = 0; round < rounds; round++) {
      await page.goto('/test');
      await page.getByRole('navigation', { name: 'Screens' }).getByText('/course_video', { exact: true }).click();
      await page.getByRole('button', { name: 'Skip' }).click();
      await page.getByRole('timer').getByText('00:14').waitFor();
      busy.counting += await busySeconds(page);

      await page.goto('/empty-page');
      await page.waitForFunction(() => document.querySelector('video')!.currentTime > 1);
      busy.empty += await busySeconds(page);
    }
    const share = (time: number) => `${((100 * time) / (rounds * seconds)).toFixed(1)} %`;
    console.log(
      `main thread while a clip is counted: busy ${share(busy.counting)} of the time, with the clip in an empty page ${share(busy.empty)}: ${(busy.counting / busy.empty).toFixed(1)} times (aim: under 3)`,
    );
  });

async function busySeconds(page: Page) {
  const devtools = await page.context().newCDPSession(page);
  await devtools.send('Performance.enable');
  const before = await mainThreadSeconds(devtools, 'ThreadTime');
  await page.waitForTimeout(1000 * seconds);
  const after = await mainThreadSeconds(devtools, 'ThreadTime');
  await devtools.detach();
  return after - before;
}
