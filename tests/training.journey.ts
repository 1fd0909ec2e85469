import { expect as impatient, type Locator, type Page, test } from '@playwright/test';
import { findChromium } from '../scripts/chromium.mjs';
import { cameraShowing } from './detection/fake_camera';
import { openTraining, press, reopenTraining, startAtOnce } from './training/open_training';

/** The detector compiles eleven megabytes, and everything takes its time on a busy machine. */
const expect = impatient.configure({ timeout: 30_000 });
test.describe.configure({ timeout: 150_000 });

test.use({
  launchOptions: { executablePath: findChromium(), args: cameraShowing('arm_raises') },
  viewport: { width: 844, height: 390 },
});

const scoreIn = async (training: Locator) =>
  Number(await training.getByText('SCORE', { exact: true }).locator('xpath=following-sibling::span[1]').innerText());

/** Lines are spoken without some of their marks. */
const lettersOf = (text: string) => text.replace(/[^\p{L}]/gu, '');

async function leave(page: Page, training: Locator) {
  await page.evaluate(() => history.back());
  await expect(training).toHaveCount(0);
}

const countTrainings = async (page: Page) => {
  await page.getByRole('button', { name: '/training_history', exact: true }).click();
  const history = page.locator('[data-layer="/training_history"]');
  await expect(history.getByRole('heading', { level: 1 })).toBeVisible();
  const count = await history.getByRole('listitem').count();
  await press(history, 'Back');
  return count;
};

test('from the first step before the camera to the report', async ({ page }) => {
  const uploads: { reportUuid: string; aiSummary: string | null }[] = [];
  page.on('request', (request) => {
    if (request.url().endsWith('/trainingReport/upload')) uploads.push(request.postDataJSON());
  });
  const training = await openTraining(page, '13800141001');
  await page.evaluate(() => (gym.person = 'away'));
  await training.getByRole('switch', { name: 'Coaching Tips' }).click();
  await press(training, 'Start');
  await expect(training.getByText('Recognised 0/17')).toBeVisible();
  await page.evaluate(() => (gym.person = 'moves'));
  await press(training, /^Skip intro/);
  await expect(training.getByText('Ready', { exact: true })).toBeVisible();
  await expect(training.getByRole('button', { name: 'Pause' })).toBeVisible();

  await page.evaluate(() => gym.jumpTo());
  await expect.poll(() => scoreIn(training)).toBeGreaterThan(80);
  await page.evaluate(() => (gym.person = 'stands'));
  await expect.poll(() => scoreIn(training)).toBeLessThan(30);
  await page.evaluate(() => gym.jumpTo(69.8));
  await press(training, 'Skip rest');
  await expect(training.getByText(/^01:2\d$/)).toBeVisible();

  await page.evaluate(() => gym.jumpTo(119));
  const report = page.locator('[data-layer="/training_settlement"]');
  await expect(report.getByRole('heading', { name: 'Training done' })).toBeVisible();
  expect(await page.evaluate(() => gym.cameras.map(({ readyState }) => readyState))).toEqual(['ended']);
  await press(report, 'Back');
  const card = training.locator('section', { has: page.getByRole('heading', { name: 'Training Report' }) });
  const lastLine = await page.evaluate(() => gym.heard.at(-1)!);
  expect(lettersOf(await card.innerText())).toContain(lettersOf(lastLine));
  await expect.poll(() => uploads.map(({ aiSummary }) => aiSummary !== null)).toEqual([false, true]);
  expect(uploads[0]!.reportUuid).toBe(uploads[1]!.reportUuid);
  await expect(report).toHaveCount(0);
  await leave(page, training);
  expect(await countTrainings(page)).toBe(1);
});

test('whoever cancels, leaves or looks away at any moment finds one training, and leaves nothing on', async ({
  page,
}) => {
  let training = await openTraining(page, '13800141003');
  const expectAllOff = async () => {
    await leave(page, training);
    await expect.poll(() => page.workers().length).toBe(0);
    const isOn = () => [gym.playingVideos(), gym.cameras.filter(({ readyState }) => readyState === 'live').length];
    expect(await page.evaluate(isOn)).toEqual([0, 0]);
  };
  await training.getByRole('button', { name: 'Start' }).dblclick();
  await expect(training.getByRole('button', { name: 'Close' })).toBeVisible();
  await expectAllOff();

  training = await reopenTraining(page);
  await press(training, 'Start');
  await press(training, 'Close');
  await expect(training.getByRole('button', { name: /^Skip intro/ })).toBeVisible();
  await expectAllOff();

  training = await reopenTraining(page);
  await startAtOnce(training);
  await press(training, 'Cancel');
  await startAtOnce(training);
  await expect(training.getByRole('button', { name: 'Pause' })).toBeVisible();
  const look = (state: 'hidden' | 'visible') =>
    page.evaluate((value) => {
      Object.defineProperty(document, 'visibilityState', { configurable: true, value });
      document.dispatchEvent(new Event('visibilitychange'));
      return gym.playingVideos();
    }, state);
  expect([await look('hidden'), await look('visible')]).toEqual([0, 1]);
  await page.evaluate(() => gym.jumpTo());
  await expect.poll(() => scoreIn(training)).toBeGreaterThan(0);
  await expectAllOff();
  expect(await countTrainings(page)).toBe(1);
});

test('whatever is missing, people are told and can go on', async ({ page }) => {
  await page.route('**/media/warm_up.mp4', (route) => route.abort());
  await page.route('**/pose_worker*', (route) => route.abort());
  const training = await openTraining(page, '13800141004');

  await expect(training.getByText('The video could not be downloaded')).toBeVisible();
  await page.unroute('**/media/warm_up.mp4');
  await press(training, 'Retry');

  await press(training, 'Start');
  await expect(page.getByText('Camera not ready')).toBeVisible(); // Without its detector, it is of no use.
  await page.unroute('**/pose_worker*');

  await startAtOnce(training);
  await expect(training.getByRole('button', { name: 'Pause' })).toBeVisible();
  await page.evaluate(() => gym.jumpTo());
  await expect.poll(() => scoreIn(training)).toBeGreaterThan(0);
  await page.evaluate(() => {
    const camera = gym.cameras.at(-1)!;
    camera.stop();
    camera.dispatchEvent(new Event('ended'));
    const { getUserMedia } = navigator.mediaDevices;
    navigator.mediaDevices.getUserMedia = async () => {
      navigator.mediaDevices.getUserMedia = getUserMedia;
      throw new DOMException('', 'NotAllowedError');
    };
  });
  await expect(page.getByText('The camera was disconnected').first()).toBeVisible();
  await press(training, 'Continue');
  await expect(page.getByText(/^Camera permission/).first()).toBeVisible();
  await press(training, 'Continue');
  await expect(training.getByRole('button', { name: 'Pause' })).toBeVisible();

  await page.evaluate(() => {
    IDBObjectStore.prototype.put = () => {
      throw new DOMException('', 'QuotaExceededError');
    };
  });
  await press(training, 'End session');
  await expect(page.getByText('This session could not be saved')).toBeVisible();
  await expect(training.getByRole('heading', { name: 'Training Report' })).toBeVisible();
  await press(training, 'Start');
  await expect(training.getByText(/^Recognised/)).toBeVisible();
});
