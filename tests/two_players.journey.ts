import { expect as impatient, test } from '@playwright/test';
import { findChromium } from '../scripts/chromium.mjs';
import { cameraShowing } from './detection/fake_camera';
import { openLesson } from './detection/open_lesson';
import { openTraining, press, startAtOnce } from './training/open_training';

test.use({ launchOptions: { executablePath: findChromium(), args: cameraShowing('two_people') } });
test.describe.configure({ timeout: 120_000 });
const expect = impatient.configure({ timeout: 30_000 });

test('two people before one camera are both scored, and the one who follows wins', async ({ page }) => {
  await openLesson(page);
  const summary = await page.evaluate(async () => {
    const { newCamera, newEngine, newScorer, openLessonVideo } = window.detection;
    const video = await openLessonVideo();
    const camera = newCamera();
    const engine = newEngine(camera);
    const scorer = newScorer(engine);
    engine.playerCount = 2;
    engine.display.userPose.subscribe(() =>
      scorer.updateFromSnapshots({
        snapshots: engine.poseAssigner.lastSnapshots,
        playerCount: 2,
        now: Date.now(),
        reference: engine.session?.reference.latest,
      }),
    );
    await video.seekTo(30_000); // Squats, as the one on the left does them.
    await camera.initialize();
    await engine.start(video, 'lesson.mp4');
    await new Promise((resolve) => setTimeout(resolve, 10_000));
    return scorer.buildSessionSummary(2);
  });
  expect(summary.players.map(({ inFrame, score }) => inFrame && score > 0.5)).toEqual([true, true]);
  const [right, left] = summary.players; // The front camera's picture is shown mirrored.
  expect(left!.roundWins).toBeGreaterThan(right!.roundWins);
});

test('a match ends in its recap', async ({ page }) => {
  const training = await openTraining(page, '13800141002');
  await press(training, 'Solo follow-along');
  await training.getByRole('menuitemradio', { name: '2-player PK' }).click();
  await startAtOnce(training);
  await expect(training.getByRole('button', { name: 'Pause' })).toBeVisible();
  await page.evaluate(() => gym.jumpTo(30));
  await expect(training.getByText('Round leader').first()).toBeVisible();
  await press(training, 'End session');
  const recap = page.locator('[data-layer="/training_settlement"]');
  await expect(recap.getByRole('heading', { name: 'Match over' })).toBeVisible();
  await expect(recap.getByRole('heading', { name: /^P\d wins/ })).toBeVisible();
});
