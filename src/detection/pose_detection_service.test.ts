import { beforeEach, expect, test } from 'vitest';
import { FakeClock } from '../platform/fake/clock';
import { FakePoseDetector, standingPose } from '../platform/fake/pose_detector';
import { FakeVideoFrames } from '../platform/fake/video_frames';
import { PoseDetectionService } from './pose_detection_service';

const never = new Promise<never>(() => {});

let made: FakePoseDetector[];
/** What a new detector's start ends in. */
let start: Promise<unknown>;
let clock: FakeClock;
let frames: FakeVideoFrames;
let service: PoseDetectionService;

beforeEach(() => {
  made = [];
  start = Promise.resolve();
  clock = new FakeClock();
  frames = new FakeVideoFrames();
  service = new PoseDetectionService(() => {
    const detector = new FakePoseDetector();
    detector.answer = start;
    made.push(detector);
    return detector;
  }, clock);
});

test('one start for all who wait, and another after a failure', async () => {
  start = Promise.reject(new Error('no model'));
  await expect(Promise.all([service.ensureInitialized(), service.ensureInitialized()])).rejects.toThrow('no model');
  expect(made.map(({ isDisposed }) => isDisposed)).toEqual([true]);

  start = Promise.resolve();
  await service.ensureInitialized();
  await service.ensureInitialized();
  expect(made.map(({ isDisposed }) => isDisposed)).toEqual([true, false]);
});

test('the detector goes with the last screen that uses it', async () => {
  const [leaveFirst, leaveSecond] = [service.use(), service.use()];
  await service.ensureInitialized();
  leaveFirst();
  leaveFirst();
  expect(service.isReady).toBe(true);
  leaveSecond();
  expect([service.isReady, made[0]!.isDisposed]).toEqual([false, true]);
});

test('poses come in pixels of the upright picture', async () => {
  await service.ensureInitialized();
  const pose = standingPose();
  pose.landmarks[0] = { x: 0.5, y: 1.8, z: 0.25, visibility: 0.1 }; // Far below the picture.
  made[0]!.camera = [pose];
  made[0]!.video = (timeMs) => (timeMs === 2000 ? [pose] : []);

  const [seen] = await service.processCameraPlanes(frames.make(480, 640));
  expect(seen).toMatchObject({ imageSize: { width: 480, height: 640 }, isMirrored: false, score: 0.9 });
  expect(seen!.timestamp).toBe(clock.now());
  expect(seen!.landmarks[0]).toEqual({ type: 'nose', x: 240, y: 1152, z: 0.25, visibility: 0.1 });
  expect(seen!.landmarks[32]!.type).toBe('rightFootIndex');

  const [coach] = await service.processVideoAtTime('lesson.mp4', 2000);
  expect(coach).toMatchObject({ imageSize: { width: 480, height: 270 }, videoTimeMs: 2000 });
  expect(await service.processVideoAtTime('lesson.mp4', 3000)).toEqual([]);
});

test('whoever is found twice counts once, and a friend beside them as well', async () => {
  await service.ensureInitialized();
  const [person, friend] = [standingPose({ x: 0.3 }), standingPose({ x: 0.6 })];
  const within = standingPose({ x: 0.33 });
  for (const landmark of within.landmarks) landmark.y = 0.5 + landmark.y / 3;
  made[0]!.camera = [within, person, friend];
  const seen = await service.processCameraPlanes(frames.make(480, 640));
  expect(seen.map(({ landmarks }) => landmarks[0]!.x / 480)).toEqual([0.3, 0.6]);
});

test('pictures are taken one by one, and none is left open', async () => {
  expect(await service.processCameraPlanes(frames.make())).toEqual([]); // Before the start.
  await service.ensureInitialized();
  made[0]!.camera = [standingPose()];
  let answer = () => {};
  made[0]!.answer = new Promise<void>((resolve) => (answer = resolve));

  const both = [service.processCameraPlanes(frames.make()), service.processCameraPlanes(frames.make())];
  await clock.advance(0);
  expect([frames.open, service.isCameraBusy, service.isVideoBusy]).toEqual([1, true, false]);
  answer();
  expect((await Promise.all(both)).flat()).toHaveLength(2);
  expect([frames.open, service.isCameraBusy]).toEqual([0, false]);
});

test('a detector that hangs finds nobody after 25 s, and a restart frees it at once', async () => {
  await service.ensureInitialized();
  await service.applyPreviewMaxPoses(2);
  made[0]!.answer = never;
  const late = service.processVideoAtTime('lesson.mp4', 0);
  await clock.advance(25_000);
  expect(await late).toEqual([]);

  const stuck = service.processCameraPlanes(frames.make());
  await service.restart();
  expect(await stuck).toEqual([]);
  expect(made.map(({ isDisposed, config }) => [isDisposed, config?.maxPoses])).toEqual([
    [true, 2],
    [false, 2], // Both players are still looked for.
  ]);

  await clock.advance(7999);
  await service.restart();
  expect(made).toHaveLength(2);
  await clock.advance(1);
  start = Promise.reject(new Error('no memory'));
  await expect(service.restart()).rejects.toThrow('no memory');
  start = Promise.resolve();
  await service.ensureInitialized();
  expect(made.map(({ isDisposed, config }) => [isDisposed, config?.maxPoses]).slice(2)).toEqual([
    [true, undefined],
    [false, 2],
  ]);
});

test.each([
  [0, 1],
  [1, 1],
  [2, 2],
  [15, 10],
])('%i people to look for become %i', async (count, maxPoses) => {
  await service.applyPreviewMaxPoses(count);
  expect(made[0]!.config?.maxPoses).toBe(maxPoses);
});

test('of two wishes that overlap the last one holds', async () => {
  await Promise.all([service.applyPreviewMaxPoses(2), service.applyFollowAlongMaxPoses()]);
  expect(made[0]!.config?.maxPoses).toBe(1);
});
