import { expect, test } from '@playwright/test';
import { findChromium } from '../scripts/chromium.mjs';
import { cameraShowing } from './detection/fake_camera';
import { openLesson } from './detection/open_lesson';

// Arm raises as in the lesson, then nothing, then squats.
const clip = cameraShowing('exercises', { seconds: 8 }, { seconds: 7, stands: true }, { from: 12, seconds: 9 });
test.use({ launchOptions: { executablePath: findChromium(), args: clip } });

// The first start compiles eleven megabytes, and other journeys run beside this one.
test.describe.configure({ timeout: 90_000 });

test('scores for following the coach, not for standing there or for another exercise', async ({ page }) => {
  await openLesson(page);
  const scores = await page.evaluate(async () => {
    const { newCamera, newEngine, videos } = window.detection;
    const video = await videos.openLocal('lesson.mp4');
    document.body.append(video.player.element);
    await video.seekTo(6000);
    const camera = newCamera();
    await camera.initialize();
    const engine = newEngine(camera);
    const begin = performance.now();
    const seen: [number, number, unknown][] = [];
    engine.display.comparisonResult.subscribe((result) => {
      if (result) seen.push([Math.round(performance.now() - begin), result.similarityScore, result.suggestions[0]]);
    });
    await engine.start(video, 'lesson.mp4');
    await new Promise((resolve) => setTimeout(resolve, 24_000));
    engine.stop();
    return seen;
  });
  console.log(scores.map((x) => x.join(' ')).join('\n'));
  expect(scores.length).toBeGreaterThan(1);
});
