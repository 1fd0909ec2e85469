import { expect, test } from '@playwright/test';
import { findChromium } from '../scripts/chromium.mjs';
import { cameraShowing } from './detection/fake_camera';
import { openLesson } from './detection/open_lesson';

// Two arm raises, over and over.
test.use({ launchOptions: { executablePath: findChromium(), args: cameraShowing('exercises', { seconds: 8 }) } });

// The first start compiles eleven megabytes, and other journeys run beside this one.
test.describe.configure({ timeout: 120_000 });

test('scores whoever follows the coach, not who stands there or does another exercise', async ({ page }) => {
  await openLesson(page);
  const scores = await page.evaluate(async () => {
    const { newCamera, newEngine, openLessonVideo, picture, service } = window.detection;
    const video = await openLessonVideo();
    const camera = newCamera();
    const engine = newEngine(camera);
    const score = () => engine.session!.latestResult?.similarityScore ?? -1;
    const wait = (seconds: number) => new Promise((resolve) => setTimeout(resolve, seconds * 1000));
    /** For as long as the machine needs. */
    const scoreBelow = async (limit: number) => {
      for (let seconds = 0; seconds < 30 && !(score() < limit); seconds += 0.1) await wait(0.1);
      return score();
    };

    await video.seekTo(6000); // Here the coach begins to raise the arms.
    await camera.initialize();
    await engine.start(video, 'lesson.mp4');
    await wait(8);
    const following = score();
    picture.isHeld = true;
    const standing = await scoreBelow(0.1);
    picture.isHeld = false;
    await wait(6);
    const followingAgain = score();
    await video.seekTo(32_000); // Squats.
    const raisingArmsAtSquats = await scoreBelow(0.1);
    const report = engine.stop();
    camera.release();
    service.release();
    return { following, standing, followingAgain, raisingArmsAtSquats, segments: report!.segments.length };
  });
  console.log(scores);
  expect(scores.following).toBeGreaterThan(0.8);
  expect(scores.standing).toBeLessThan(0.1);
  expect(scores.followingAgain).toBeGreaterThan(0.5);
  expect(scores.raisingArmsAtSquats).toBeLessThan(0.1);
  expect(page.workers()).toEqual([]);
});
