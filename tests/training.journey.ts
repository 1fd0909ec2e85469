import { expect, type Locator, type Page, test } from '@playwright/test';
import { findChromium } from '../scripts/chromium.mjs';
import { cameraShowing } from './detection/fake_camera';
import { phoneLock } from './phone_lock';
import { openTraining, press, reopenTraining, scoreIn, startAtOnce } from './training/open_training';

test.describe.configure({ timeout: 150_000 });

test.use({
  launchOptions: { executablePath: findChromium(), args: cameraShowing('arm_raises') },
  viewport: { width: 844, height: 390 },
});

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

test('whoever cancels or leaves at any moment finds one training, and leaves nothing on', async ({ page }) => {
  let training = await openTraining(page, '13800141003');
  const expectAllOff = async () => {
    await leave(page, training);
    await expect.poll(() => page.workers().length).toBe(0);
    const isOn = () => [gym.playingVideos(), gym.cameras.filter(({ readyState }) => readyState === 'live').length];
    await expect.poll(() => page.evaluate(isOn)).toEqual([0, 0]);
  };
  await page.evaluate(() => (gym.person = 'away')); // Seen for a second, they would end the scan.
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
  await page.context().grantPermissions([]); // Denies all.
  await press(training, 'Continue');
  await expect(page.getByText('Camera permission denied').first()).toBeVisible();
  await page.context().clearPermissions();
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

test('the keys on earphones pause a training and let it go on', async ({ page }) => {
  await page.addInitScript(() => {
    const keys: Partial<Record<MediaSessionAction, MediaSessionActionHandler | null>> = {};
    MediaSession.prototype.setActionHandler = (key, handler) => (keys[key] = handler);
    addEventListener('keydown', ({ key }) => keys[key as MediaSessionAction]?.({ action: key as MediaSessionAction }));
  });
  const training = await openTraining(page, '13800141006');
  await startAtOnce(training);
  await expect(training.getByRole('button', { name: 'Pause' })).toBeVisible();
  const hit = (key: string) => page.evaluate((name) => dispatchEvent(new KeyboardEvent('keydown', { key: name })), key);
  await hit('pause');
  await expect(training.getByRole('button', { name: 'Continue' })).toBeVisible();
  expect(await page.evaluate(() => gym.playingVideos())).toBe(0);
  await hit('play');
  await expect(training.getByRole('button', { name: 'Pause' })).toBeVisible();
});

test('a locked phone is silent: the lesson is counted in afterwards, and its report is there to be read', async ({
  page,
}) => {
  let answersFrom = 0;
  await page.routeWebSocket(/.*/, (socket) => {
    const server = socket.connectToServer();
    server.onMessage((message) => void setTimeout(() => socket.send(message), answersFrom - Date.now()));
  });
  const training = await openTraining(page, '13800141008');
  const phone = await phoneLock(page);
  const expectSilence = async () => {
    await phone.lock();
    const before = await page.evaluate(() => gym.heard.length);
    await page.waitForTimeout(5000);
    expect(await page.evaluate(() => [gym.heard.length, gym.playingVideos()])).toEqual([before, 0]);
    await phone.unlock();
  };
  await startAtOnce(training);
  await expect(training.getByText('2', { exact: true })).toBeVisible();
  await expectSilence();
  await expect(training.getByText('3', { exact: true })).toBeVisible();
  await expect(training.getByRole('button', { name: 'Pause' })).toBeVisible();

  await page.evaluate(() => gym.jumpTo());
  await expect.poll(() => scoreIn(training)).toBeGreaterThan(0);
  answersFrom = Date.now() + 3000;
  await press(training, 'End session');
  await expectSilence();
  await expect(page.getByRole('heading', { name: 'Training done' })).toBeVisible();
});

test('whoever comes back to a page that the browser had frozen sees themselves move', async ({ page }) => {
  const training = await openTraining(page, '13800141005');
  const preview = training.locator('video[autoplay]');
  const isPlaying = () => preview.evaluate((video: HTMLVideoElement) => !video.paused);
  await expect.poll(isPlaying).toBe(true);
  await preview.evaluate((video: HTMLVideoElement) => {
    video.pause(); // So do browsers when they freeze a page that was hidden for some minutes.
    document.dispatchEvent(new Event('resume'));
  });
  await expect.poll(isPlaying).toBe(true);
});
