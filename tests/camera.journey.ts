import { expect, test } from '@playwright/test';
import { findChromium } from '../scripts/chromium.mjs';
import { cameraShowing } from './detection/fake_camera';

test.use({ launchOptions: { executablePath: findChromium(), args: cameraShowing('arm_raises') } });

// The first start compiles eleven megabytes, and other journeys run beside this one.
test.describe.configure({ timeout: 90_000 });

test.beforeEach(async ({ page }) => {
  await page.goto('/tests/detection/');
  await page.waitForFunction(() => 'detection' in window);
});

test('the person before the camera and the coach in the video are found side by side', async ({ page }) => {
  const seen = await page.evaluate(async () => {
    const { service, newCamera, newPreview, files } = window.detection;
    const camera = newCamera();
    await Promise.all([service.ensureInitialized(), camera.initialize()]);
    await files.write('lesson.mp4', await (await fetch('/media/warm_up.mp4')).blob());

    const preview = newPreview(camera);
    const people: number[] = [];
    const hands: number[] = [];
    preview.poses.subscribe((poses) => {
      people.push(poses.length);
      for (const { landmarks, imageSize } of poses) hands.push(landmarks[15]!.y / imageSize.height);
    });
    preview.start();

    const coachHands: number[] = [];
    for (const timeMs of [8000, 10_000]) {
      const [pose] = await service.processVideoAtTime('lesson.mp4', timeMs);
      coachHands.push(pose!.landmarks[15]!.y / pose!.imageSize.height);
    }
    await new Promise((resolve) => setTimeout(resolve, 4000)); // As long as a raise of the arms takes.
    while (people.length < 25) await new Promise((resolve) => setTimeout(resolve, 50));
    return { foundIn: people.filter((count) => count === 1).length / people.length, hands, coachHands };
  });
  expect(seen.foundIn).toBeGreaterThan(0.9);
  expect(Math.max(...seen.hands) - Math.min(...seen.hands)).toBeGreaterThan(0.1); // Arms go up and down.
  expect(seen.coachHands).toEqual([expect.closeTo(0.41, 1), expect.closeTo(0.6, 1)]);
});

test('whoever lies in the picture because the phone stands under a turned page is turned upright', async ({ page }) => {
  const seen = await page.evaluate(async () => {
    const open = navigator.mediaDevices.getUserMedia.bind(navigator.mediaDevices);
    navigator.mediaDevices.getUserMedia = async (wanted) => {
      const video = document.createElement('video');
      video.srcObject = await open(wanted);
      await video.play();
      const canvas = Object.assign(document.createElement('canvas'), {
        width: video.videoHeight,
        height: video.videoWidth,
      });
      const drawing = canvas.getContext('2d')!;
      drawing.setTransform(0, 1, -1, 0, canvas.width, 0); // The head comes to lie on the right.
      setInterval(() => drawing.drawImage(video, 0, 0), 50);
      return canvas.captureStream(20);
    };
    const { service, newCamera, newPreview } = window.detection;
    const camera = newCamera();
    await Promise.all([service.ensureInitialized(), camera.initialize()]);
    const aspectRatios = [camera.aspectRatio];
    const preview = newPreview(camera);
    const pose = await new Promise<(typeof preview.poses.value)[number]>((resolve) => {
      preview.poses.subscribe(([found]) => found && camera.standsUpright(found) && resolve(found));
      preview.start();
    });
    aspectRatios.push(camera.aspectRatio);
    const { width, height } = pose.imageSize;
    const [nose, knee] = [pose.landmarks[0]!, pose.landmarks[25]!];
    return { turn: camera.controller!.turn, aspectRatios, pictures: width / height, isUpright: nose.y < knee.y };
  });
  expect(seen).toMatchObject({ turn: 270, isUpright: true });
  expect(seen.aspectRatios).toEqual([expect.closeTo(1 / seen.pictures), expect.closeTo(seen.pictures)]);
});

test('of several cameras on the back, the main one opens', async ({ page }) => {
  const opened = await page.evaluate(async () => {
    // In the order in which phones list them.
    const phone = ['camera2 1, facing front', 'camera2 2, facing back', 'camera2 0, facing back'];
    const facingMode = (name: string) => (name.endsWith('back') ? 'environment' : 'user');
    let isAllowed = false;
    const { mediaDevices } = navigator;
    mediaDevices.enumerateDevices = async () =>
      (isAllowed ? phone : ['']).map((name) => {
        const getCapabilities = () => (name ? { facingMode: [facingMode(name)] } : {});
        return { kind: 'videoinput', label: name, deviceId: name, getCapabilities } as unknown as MediaDeviceInfo;
      });
    const names: string[] = [];
    const open = mediaDevices.getUserMedia.bind(mediaDevices);
    mediaDevices.getUserMedia = async (wanted) => {
      const { deviceId, facingMode: side } = wanted!.video as { deviceId?: { exact: string }; facingMode?: string };
      const name = deviceId?.exact ?? phone.find((one) => facingMode(one) === side)!;
      names.push(name);
      isAllowed = true;
      const stream = await open({ video: true });
      stream.getVideoTracks()[0]!.getSettings = () => ({ deviceId: name, facingMode: facingMode(name) });
      return stream;
    };

    const camera = window.detection.newCamera();
    await camera.initialize();
    await camera.switchCamera();
    camera.release();
    await camera.initialize(); // The lens that was chosen opens again.
    camera.release();
    isAllowed = false; // The next day, to whoever allowed it once.
    await camera.initialize();
    camera.release();
    return names.map((name) => name.slice(8));
  });
  const [front, main, other] = ['1, facing front', '0, facing back', '2, facing back'];
  expect(opened).toEqual([front, main, main, other, main]);
});

test('camera and detector are gone, however the screen is left', async ({ page }) => {
  const lights = await page.evaluate(async () => {
    const tracks: MediaStreamTrack[] = [];
    const open = navigator.mediaDevices.getUserMedia.bind(navigator.mediaDevices);
    navigator.mediaDevices.getUserMedia = async (wanted) => {
      const stream = await open(wanted);
      tracks.push(...stream.getTracks());
      return stream;
    };
    const { service, newCamera, newPreview } = window.detection;

    const leftWhileOpening = newCamera();
    const opening = leftWhileOpening.initialize();
    const starting = service.ensureInitialized().catch(() => {});
    leftWhileOpening.release();
    service.release();
    await Promise.all([opening, starting]);

    const leftWhileLooking = newCamera();
    await Promise.all([service.ensureInitialized(), leftWhileLooking.initialize()]);
    newPreview(leftWhileLooking).start();
    while (!service.isCameraBusy) await new Promise((resolve) => setTimeout(resolve));
    service.release();
    leftWhileLooking.release();
    while (tracks.some((track) => track.readyState === 'live')) await new Promise((resolve) => setTimeout(resolve));
    return tracks.map((track) => track.readyState);
  });
  expect(lights).toEqual(['ended', 'ended']);
  await expect.poll(() => page.workers().length).toBe(0);
});

test.describe('without a connection', () => {
  test.use({ serviceWorkers: 'allow' });

  test('the detector starts again after its first use', async ({ page, context }) => {
    await page.evaluate(() => window.detection.service.ensureInitialized());
    await page.evaluate(() => navigator.serviceWorker.register('/sw.js'));
    await page.evaluate(() => navigator.serviceWorker.ready);
    await expect.poll(() => page.evaluate(async () => (await (await caches.open('engines')).keys()).length)).toBe(4);

    await context.setOffline(true);
    await page.reload();
    await page.waitForFunction(() => 'detection' in window);
    await page.evaluate(() => window.detection.service.ensureInitialized());
  });
});
