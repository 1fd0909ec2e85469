import { expect, test } from '@playwright/test';
import { findChromium } from '../scripts/chromium.mjs';
import { cameraShowing } from './detection/fake_camera';
import { openLesson } from './detection/open_lesson';

test.use({ launchOptions: { executablePath: findChromium(), args: cameraShowing('two_people') } });
test.describe.configure({ timeout: 120_000 });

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
        shares: engine.session?.playerShares,
      }),
    );
    await video.seekTo(30_000); // Squats, as the one on the left does them.
    await camera.initialize();
    await engine.start(video, 'lesson.mp4');
    await new Promise((resolve) => setTimeout(resolve, 10_000));
    return scorer.buildSessionSummary(2);
  });
  expect(summary.players.map(({ inFrame, score }) => inFrame && score > 0)).toEqual([true, true]);
  const [right, left] = summary.players; // The front camera's picture is shown mirrored.
  expect(left!.roundWins).toBeGreaterThan(right!.roundWins);
  expect(left!.score).toBeGreaterThan(Math.max(0.5, right!.score));
});

test('whoever is looked past is left for the other one', async ({ page }) => {
  await openLesson(page);
  const places = await page.evaluate(async () => {
    const { service } = window.detection;
    const film = document.createElement('video');
    film.srcObject = await navigator.mediaDevices.getUserMedia({ video: true });
    await film.play();
    const seen: number[] = [];
    for (let picture = 0; picture < 20; picture++) {
      const [pose] = await service.processCameraPlanes(new VideoFrame(film, { timestamp: picture }));
      if (picture === 9) service.lookPast(pose!);
      if (picture % 10 === 9) seen.push(pose!.landmarks[0]!.x / pose!.imageSize.width);
    }
    return seen;
  });
  expect(Math.abs(places[1]! - places[0]!)).toBeGreaterThan(0.2);
});

test('both are seen also when they stand close to each other', async ({ page }) => {
  await openLesson(page);
  const found = await page.evaluate(async () => {
    const { service } = window.detection;
    await service.applyPreviewMaxPoses(2);
    const film = document.createElement('video');
    film.srcObject = await navigator.mediaDevices.getUserMedia({ video: true });
    await film.play();
    const canvas = new OffscreenCanvas(480, 320);
    const drawing = canvas.getContext('2d')!;
    let people = 0;
    for (let picture = 0; picture < 60; picture++) {
      drawing.drawImage(film, 0, 0);
      drawing.drawImage(film, 310, 0, 100, 320, 145, 0, 100, 320);
      drawing.fillRect(245, 0, 235, 320);
      people = (await service.processCameraPlanes(new VideoFrame(canvas, { timestamp: picture }))).length;
    }
    return people;
  });
  expect(found).toBe(2);
});
