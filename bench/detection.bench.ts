import { execFileSync } from 'node:child_process';
import type { AddressInfo } from 'node:net';
import { chromium, type Page } from '@playwright/test';
import { build, preview } from 'vite';
import { findChromium } from '../scripts/chromium.mjs';
import { median } from '../src/platform/numbers';
import { cameraShowing } from '../tests/detection/fake_camera';
import { openLesson } from '../tests/detection/open_lesson';
import { mainThreadSeconds } from './open_pages';

const outDir = 'node_modules/.cache/bench-detection';
const pageFile = 'tests/detection/index.html';

/** The detector alone, then a training with the demo lesson, then more of them: for a minute, or for ten with `--long`. */
export async function run() {
  const seconds = 60;
  await build({ logLevel: 'error', build: { outDir, emptyOutDir: true, rolldownOptions: { input: pageFile } } });
  const app = await preview({ build: { outDir }, preview: { port: 0, strictPort: false }, logLevel: 'error' });
  const browser = await chromium.launch({
    executablePath: findChromium(),
    args: cameraShowing('arm_raises'),
  });
  try {
    const page = await browser.newPage({
      baseURL: `http://127.0.0.1:${(app.httpServer.address() as AddressInfo).port}`,
    });
    await openLesson(page);
    const first = await page.evaluate(detectorAlone);
    const devtools = await page.context().newCDPSession(page);
    await devtools.send('Performance.enable');
    const busyBefore = await mainThreadSeconds(devtools);
    const training = await page.evaluate(train, seconds);
    const busy = (await mainThreadSeconds(devtools)) - busyBefore;

    // Once more: what else the machine does changes by the minute, and the training is compared with this.
    const again = await page.evaluate(detectorAlone);
    const alone = (what: string) => median([...first[what]!, ...again[what]!]);
    for (const what of Object.keys(first)) console.log(`${what}: ${alone(what).toFixed(0)} ms`);

    const before = await inUse(page); // By now the browser's own stores are full.
    const minutes = process.argv.includes('--long') ? 10 : 1;
    await page.evaluate(train, minutes * 60);
    const after = await inUse(page);

    const untilPublished = median(training.untilPublished);
    console.log(`from a camera picture to the published comparison: ${untilPublished.toFixed(0)} ms`);
    console.log(
      `  that is ${(untilPublished / alone('a camera picture')).toFixed(2)} times the detector alone (aim: under 1.2)`,
    );
    console.log(`pictures looked at: ${(training.pictures / seconds).toFixed(1)} a second (the camera allows 15)`);
    console.log(`comparisons: ${(training.untilPublished.length / seconds).toFixed(1)} a second`);
    console.log(
      `reference poses: ${(training.videoTimes.length / seconds).toFixed(1)} a second, each found in ${median(training.videoTimes).toFixed(0)} ms`,
    );
    console.log(`main thread busy: ${((100 * busy) / seconds).toFixed(0)} % of the time (aim: under 15 %)`);
    for (const what of ['memory', 'storage'] as const)
      console.log(`${what} after ${minutes} more min of training: ${before[what]} MB before, ${after[what]} MB now`);
  } finally {
    await browser.close();
    await app.close();
  }
}

/** In megabytes; the memory is that of all the browser's processes. */
export async function inUse(page: Page) {
  await page.requestGC();
  const devtools = await page.context().browser()!.newBrowserCDPSession();
  const { processInfo } = await devtools.send('SystemInfo.getProcessInfo');
  const kilobytes = execFileSync('ps', ['-o', 'rss=', '-p', processInfo.map(({ id }) => id).join()], {
    encoding: 'utf8',
  });
  const memory = kilobytes.split('\n').reduce((sum, line) => sum + Number(line), 0) / 1024;
  const storage = await page.evaluate(async () => (await navigator.storage.estimate()).usage! / 2 ** 20);
  return { memory: Math.round(memory), storage: Number(storage.toFixed(1)) };
}

/** Runs in the page. */
export async function detectorAlone() {
  const { service, newCamera, openLessonVideo } = window.detection;
  const times: Record<string, number[]> = {};
  const timed = async (what: string, detect: () => Promise<unknown[]>) => {
    const start = performance.now();
    const found = await detect();
    if (found.length === 1) (times[what] ??= []).push(performance.now() - start);
  };

  const camera = newCamera();
  await camera.initialize();
  const nextPicture = () =>
    new Promise<VideoFrame>((resolve) => {
      const take = (image: VideoFrame) => {
        camera.stopStream(take);
        resolve(image.clone());
      };
      camera.startStream(take);
    });
  const look = async (what: string, count: number) => {
    await service.processCameraPlanes(await nextPicture()); // The first one after a start takes longer.
    for (let i = 0; i < count; i++) {
      const picture = await nextPicture();
      await timed(what, () => service.processCameraPlanes(picture));
    }
  };
  await look('a camera picture', 100);
  await service.applyPreviewMaxPoses(2);
  await look('a camera picture, two people looked for', 50);
  await service.applyFollowAlongMaxPoses();

  const path = 'lesson.mp4';
  for (let i = 0; i < 30; i++) {
    await timed('any moment of the video', () => service.processVideoAtTime(path, 6000 + ((i * 37_000) % 100_000)));
  }
  const video = await openLessonVideo();
  await video.play();
  for (let i = 0; i < 30; i++) {
    await timed('the moment that the video shows', () => service.processVideoAtTime(path, video.positionMs));
    await new Promise((resolve) => setTimeout(resolve, 100));
  }
  video.release();
  camera.release();
  return times;
}

/** Runs in the page: one training after the other. */
export async function train(seconds: number) {
  const { service, newCamera, newEngine, openLessonVideo } = window.detection;
  const { processCameraPlanes, processVideoAtTime } = service;
  const untilPublished: number[] = [];
  const videoTimes: number[] = [];
  let pictures = 0;

  const arrivals = new Map<number, number>();
  let lookedAt = 0;
  service.processCameraPlanes = async (picture) => {
    const arrivedAt = arrivals.get(picture.timestamp)!;
    const found = await processCameraPlanes.call(service, picture);
    pictures++;
    lookedAt = arrivedAt;
    return found;
  };
  service.processVideoAtTime = async (path, timeMs) => {
    const start = performance.now();
    const found = await processVideoAtTime.call(service, path, timeMs);
    if (found.length) videoTimes.push(performance.now() - start);
    return found;
  };

  for (let left = seconds; left > 0; left -= 100) {
    const camera = newCamera();
    await camera.initialize();
    const { watch } = camera.controller!;
    camera.controller!.watch = (onImage) =>
      watch((image) => {
        arrivals.set(image.timestamp, performance.now());
        onImage(image);
      });
    const video = await openLessonVideo();
    const engine = newEngine(camera);
    engine.display.comparisonResult.subscribe((result) => {
      if (result) untilPublished.push(performance.now() - lookedAt);
    });
    await engine.start(video, 'lesson.mp4');
    await new Promise((resolve) => setTimeout(resolve, Math.min(left, 100) * 1000));
    engine.stop();
    camera.release();
    video.release();
    arrivals.clear();
  }
  Object.assign(service, { processCameraPlanes, processVideoAtTime });
  return { untilPublished, videoTimes, pictures };
}
