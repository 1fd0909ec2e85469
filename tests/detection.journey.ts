import { expect, test } from '@playwright/test';
import { findChromium } from '../scripts/chromium.mjs';
import { cameraShowing } from './detection/fake_camera';
import { openLesson } from './detection/open_lesson';

// Two arm raises, over and over.
test.use({ launchOptions: { executablePath: findChromium(), args: cameraShowing('arm_raises') } });

// The first start compiles eleven megabytes, and other journeys run beside this one.
test.describe.configure({ timeout: 120_000 });

test('scores whoever follows the coach, not who stands there or does another exercise', async ({ page }) => {
  await openLesson(page);
  const scores = await page.evaluate(async () => {
    const { newCamera, newEngine, openLessonVideo, picture, service } = window.detection;
    const video = await openLessonVideo();
    const camera = newCamera();
    const engine = newEngine(camera);
    const score = () => engine.session!.latestResult?.similarityScore ?? NaN;
    const wait = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds));
    /** Slow machines take longer. */
    const scoreOnce = async (isReached: () => boolean) => {
      for (let i = 0; i < 300 && !isReached(); i++) await wait(100);
      return score();
    };

    await video.seekTo(6000); // Here the coach begins to raise the arms.
    await camera.initialize();
    await engine.start(video, 'lesson.mp4');
    await scoreOnce(() => score() >= 0);
    await wait(6000);
    const following = score();
    picture.isHeld = true;
    const standing = await scoreOnce(() => score() < 0.3);
    picture.isHeld = false;
    const followingAgain = await scoreOnce(() => score() > 0.7);
    await video.seekTo(32_000); // And here squats.
    const raisingArmsAtSquats = await scoreOnce(() => score() < 0.3);
    const report = engine.stop();
    camera.release();
    service.release();
    return { following, standing, followingAgain, raisingArmsAtSquats, hasReport: report !== undefined };
  });
  expect(scores.following).toBeGreaterThan(0.8);
  expect(scores.standing).toBeLessThan(0.3);
  expect(scores.followingAgain).toBeGreaterThan(0.7);
  expect(scores.raisingArmsAtSquats).toBeLessThan(0.3);
  expect(scores.hasReport).toBe(true);
  await expect.poll(() => page.workers().length).toBe(0);
});

test('sees new pictures again after the phone has taken the graphics away', async ({ page, browser }) => {
  await openLesson(page);
  const heightOfHand = (timeMs: number) =>
    page.evaluate(async (time) => {
      const [coach] = await window.detection.service.processVideoAtTime('lesson.mp4', time);
      return coach?.landmarks[15]!.y ?? NaN;
    }, timeMs);
  const lowered = await heightOfHand(6000);
  expect(await heightOfHand(8000)).toBeLessThan(lowered - 50);

  const graphics = await page.evaluateHandle(() => new OffscreenCanvas(1, 1).getContext('webgl')!);
  await (await browser.newBrowserCDPSession()).send('Browser.crashGpuProcess');
  await page.waitForFunction((context) => context.isContextLost(), graphics);
  await expect.poll(() => heightOfHand(6000)).toBeCloseTo(lowered, 0);
});
