import type { Locator, Page } from '@playwright/test';
import { cameraShowing } from '../tests/detection/fake_camera';
import { press, startAtOnce } from '../tests/training/open_training';
import { inUse } from './detection.bench';
import { leave, onTestPage } from './open_pages';
import { end } from './training.bench';

/** So many rounds are what people do in an hour: each is about five minutes of use, without the time they look on. */
const roundsAnHour = 12;

/** As on a phone. Without a graphics processor the browser keeps pictures of each video, up to 400 MB. */
const withGraphics = ['--use-angle=swiftshader', '--enable-unsafe-swiftshader', '--ignore-gpu-blocklist'];

/** Whether an app that stays open all day takes more and more memory. */
export const run = () => onTestPage(measure, [], [...withGraphics, ...cameraShowing('arm_raises')]);

async function measure(page: Page) {
  await page.goto('/');
  await page.getByRole('navigation').waitFor();
  await useForFiveMinutes(page);
  const early = await inUse(page);
  for (let round = 1; round < roundsAnHour; round++) await useForFiveMinutes(page);
  const late = await inUse(page);
  console.log(
    `memory after an hour of ordinary use: ${late.memory} MB, after five minutes ${early.memory} MB: ${(late.memory / early.memory).toFixed(2)} times (aim: under 1.1)`,
  );
}

async function useForFiveMinutes(page: Page) {
  const layer = (name: string) => page.locator(`[data-layer="${name}"]`);
  const openTab = (name: string) => page.getByRole('navigation').getByRole('button', { name }).click();

  await openTab('AI Class');
  await page.getByRole('searchbox').fill('久坐肩颈唤醒');
  await page.getByRole('button', { name: '久坐肩颈唤醒', exact: true }).click();
  await press(layer('/redeem_course'), /^(Start|Continue)$/);
  await train(layer('/pose_comparison'));
  await leave(page, '/redeem_course');

  await openTab('Fitness Games');
  await page.getByRole('button', { name: 'Space Boxing' }).click();
  const game = page.frameLocator('iframe');
  await game.getByRole('button', { name: 'Play' }).click();
  await page.waitForTimeout(2000);
  await page.evaluate(() => history.back());
  await page.locator('iframe').waitFor({ state: 'detached' });

  await openTab('AI Devices');
  await openTab('My Space');
  await page.getByRole('button', { name: 'Settings' }).click();
  await press(layer('/setting_menu'), /^Back$/);
  await openTab('AI Coach');
}

async function train(training: Locator) {
  await startAtOnce(training);
  await training.getByRole('button', { name: 'Pause' }).waitFor();
  // To where the coach moves: without a score there is nothing to report.
  await training.locator('video').evaluateAll((videos: HTMLVideoElement[]) => {
    for (const video of videos) if (!video.srcObject) video.currentTime = 8;
  });
  await training.page().waitForTimeout(5000);
  await end(training);
  await press(training, 'Exit');
  await training.waitFor({ state: 'detached' });
}
