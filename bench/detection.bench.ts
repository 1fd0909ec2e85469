import type { AddressInfo } from 'node:net';
import { chromium } from '@playwright/test';
import { build, preview } from 'vite';
import { findChromium } from '../scripts/chromium.mjs';
import { median } from '../src/platform/numbers';
import { cameraShowing } from '../tests/detection/fake_camera';

const outDir = 'node_modules/.cache/bench-detection';
const pageFile = 'tests/detection/index.html';

/** The detector with a real camera stream and the demo lesson, in the browser. */
export async function run() {
  await build({ logLevel: 'error', build: { outDir, emptyOutDir: true, rolldownOptions: { input: pageFile } } });
  const app = await preview({ build: { outDir }, preview: { port: 0, strictPort: false }, logLevel: 'error' });
  const browser = await chromium.launch({ executablePath: findChromium(), args: cameraShowing('exercises') });
  try {
    const page = await browser.newPage();
    await page.goto(`http://127.0.0.1:${(app.httpServer.address() as AddressInfo).port}/${pageFile}`);
    await page.waitForFunction(() => 'detection' in window);
    const times = await page.evaluate(detectorAlone);
    for (const [what, milliseconds] of Object.entries(times))
      console.log(`${what}: ${median(milliseconds).toFixed(0)} ms`);
  } finally {
    await browser.close();
    await app.close();
  }
}

/** Runs in the page. */
async function detectorAlone() {
  const { service, newCamera, files, openVideo } = window.detection;
  const times: Record<string, number[]> = {};
  const timed = async (what: string, detect: () => Promise<unknown[]>) => {
    const start = performance.now();
    const found = await detect();
    if (found.length === 1) (times[what] ??= []).push(performance.now() - start);
  };

  const camera = newCamera();
  await timed('start of the detector', async () => [await service.ensureInitialized()]);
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
  await files.write(path, await (await fetch('/media/warm_up.mp4')).blob());
  await service.processVideoAtTime(path, 0);
  for (let i = 0; i < 30; i++) {
    await timed('any moment of the video', () => service.processVideoAtTime(path, 6000 + ((i * 37_000) % 100_000)));
  }
  const video = await openVideo({ path }, { volume: 0, isLooping: false });
  document.body.append(video.element); // Out of sight its picture would be old.
  await video.play();
  for (let i = 0; i < 30; i++) {
    await timed('the moment that the video shows', () => service.processVideoAtTime(path, video.positionMs));
    await new Promise((resolve) => setTimeout(resolve, 100));
  }
  video.dispose();
  camera.release();
  return times;
}
