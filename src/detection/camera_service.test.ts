import { beforeEach, expect, test } from 'vitest';
import { locale } from '../l10n/translate';
import type { CameraRefusal } from '../platform/camera';
import { FakeCameras } from '../platform/fake/camera';
import { MemoryDisk } from '../platform/fake/memory_disk';
import { standingPose } from '../platform/fake/pose_detector';
import { StorageService } from '../platform/storage_service';
import { poseLandmarkTypes } from '../pose/pose_data';
import { CameraService } from './camera_service';

let cameras: FakeCameras;
let disk: MemoryDisk;
let camera: CameraService;

beforeEach(async () => {
  locale.value = 'en';
  cameras = new FakeCameras();
  disk = new MemoryDisk();
  camera = new CameraService(cameras, await StorageService.open(disk));
});

const stateOf = ({ isInitialized, isInitializing, isSwitching, lensDirection, errorMessage }: CameraService) => ({
  step: isInitializing ? 'initializing' : isSwitching ? 'switching' : isInitialized ? 'open' : 'closed',
  lensDirection,
  errorMessage,
});
const closed = { step: 'closed', lensDirection: undefined, errorMessage: undefined };
const open = (lensDirection: 'front' | 'back') => ({ step: 'open', lensDirection, errorMessage: undefined });

test('the lens that was chosen opens again on the next screen', async () => {
  await camera.initialize();
  expect(stateOf(camera)).toEqual(open('front'));
  await camera.switchCamera();
  expect(stateOf(camera)).toEqual(open('back'));
  expect(cameras.on.size).toBe(1);
  camera.release();
  expect(cameras.on.size).toBe(0);

  const next = new CameraService(cameras, await StorageService.open(disk));
  await next.initialize();
  expect(stateOf(next)).toEqual(open('back'));
});

test('a phone with a single camera keeps it through a switch', async () => {
  cameras.devices = [{ name: 'the only one', lens: 'back' }];
  await camera.initialize();
  expect(await camera.switchCamera()).toBeUndefined();
  expect(stateOf(camera)).toEqual(open('back'));
});

test.each<[CameraRefusal, string]>([
  ['denied', 'Camera permission denied. To allow it, open Chrome: ⋮ → Settings → Site settings → Camera.'],
  ['dismissed', 'Camera permission is required for coaching'],
  ['missing', 'No camera found'],
  ['withheld', "This browser can't show the coach your moves. Open the app in Chrome on an Android phone."],
  ['failed', 'Camera initialization failed. Please try again'],
])('a camera that is %s gives a sentence and can be tried again', async (refusal, sentence) => {
  cameras.refusal = refusal;
  await camera.initialize();
  expect(stateOf(camera)).toEqual({ ...closed, errorMessage: sentence });

  cameras.refusal = undefined;
  await camera.initialize();
  expect(stateOf(camera)).toEqual(open('front'));
});

test('a camera lost to another app, or in a switch, says so', async () => {
  await camera.initialize();
  for (const one of cameras.on) one.takeAway();
  expect(stateOf(camera)).toEqual({
    ...closed,
    errorMessage: 'The camera was disconnected, or another app is using it',
  });

  await camera.initialize();
  cameras.refusal = 'failed';
  await camera.switchCamera();
  expect(stateOf(camera)).toEqual({ ...closed, errorMessage: 'Failed to switch camera. Please try again' });
});

test.each(['initialize', 'switchCamera'] as const)('no camera stays on after a release during %s', async (work) => {
  if (work === 'switchCamera') await camera.initialize();
  let letOpen = () => {};
  cameras.ready = new Promise<void>((resolve) => (letOpen = resolve));
  const working = camera[work]();
  await Promise.resolve();
  camera.release();
  letOpen();
  await working;
  expect(stateOf(camera)).toEqual(closed);
  expect(cameras.on.size).toBe(0);

  await camera.initialize(); // The screen is entered again.
  expect(stateOf(camera)).toEqual(open('front'));
  expect(cameras.on.size).toBe(1);
});

test('whoever takes the stream last has it alone, and only they can end it', async () => {
  const seen: string[] = [];
  const preview = () => void seen.push('preview');
  const engine = () => void seen.push('engine');

  camera.startStream(preview);
  await camera.initialize();
  cameras.shoot();
  camera.startStream(engine);
  cameras.shoot();
  await camera.switchCamera();
  camera.stopStream(preview); // Late, as after the wait for its last picture.
  cameras.shoot();
  camera.stopStream(engine);
  cameras.shoot();
  expect(seen).toEqual(['preview', 'engine', 'engine']);
});

test('whoever comes while the camera is still being opened waits along', async () => {
  const first = camera.initialize();
  await camera.initialize();
  expect(stateOf(camera)).toEqual(open('front'));
  await first;
  const switching = camera.switchCamera();
  await camera.initialize();
  expect(stateOf(camera)).toEqual(open('back'));
  await switching;
});

test('a picture in which people lie who should stand is turned, with either lens', async () => {
  const { landmarks } = standingPose();
  /** Someone whose head lies on this side. */
  const lying = (side: 'left' | 'right', timestamp: number) => ({
    landmarks: landmarks.map(({ x, y, ...rest }, index) => {
      return { ...rest, type: poseLandmarkTypes[index]!, x: side === 'left' ? y : 1 - y, y: x };
    }),
    score: 1,
    timestamp,
    imageSize: { width: 1, height: 1 },
    isMirrored: false,
  });
  const turnAfter = (side: 'left' | 'right', milliseconds: number[]) => {
    for (const ms of milliseconds) expect(camera.standsUpright(lying(side, ms))).toBe(false);
    return camera.controller!.turn;
  };

  await camera.initialize();
  expect(turnAfter('left', [0, 600])).toBe(0); // They may just be bending down.
  expect(turnAfter('left', [800])).toBe(90);
  expect(turnAfter('left', [850])).toBe(90); // A picture from before the turn.
  await camera.switchCamera();
  expect(camera.controller!.turn).toBe(270);
  for (const one of cameras.on) one.takeAway();
  await camera.initialize();
  expect(camera.controller!.turn).toBe(270);
  expect(turnAfter('left', [2000, 2800])).toBe(0);
  expect(turnAfter('right', [4000, 4800])).toBe(270);
});
