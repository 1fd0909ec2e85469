import { signal } from '@preact/signals';
import { beforeEach, expect, test, vi } from 'vitest';
import type { Reply } from '../../backend/reply';
import { CameraService } from '../../detection/camera_service';
import { PoseDetectionService } from '../../detection/pose_detection_service';
import { PosePreviewController } from '../../detection/pose_preview_controller';
import { locale } from '../../l10n/translate';
import { FakeCameras } from '../../platform/fake/camera';
import { FakeClock } from '../../platform/fake/clock';
import { MemoryDisk } from '../../platform/fake/memory_disk';
import { FakePoseDetector, standingPose } from '../../platform/fake/pose_detector';
import { StorageService } from '../../platform/storage_service';
import { PostureBaselineController } from './posture_baseline_controller';
import { PostureRun } from './posture_run';

const user = { isGuestOrUnavailable: false };
const isInForeground = signal(true);
const upload = vi.fn<(report: object) => Promise<Reply<Record<string, unknown>>>>();
let clock: FakeClock;
let cameras: FakeCameras;
let detector: FakePoseDetector;
let run: PostureRun;
let posture: PostureBaselineController;

beforeEach(async () => {
  locale.value = 'en';
  Object.assign(user, { isGuestOrUnavailable: false });
  isInForeground.value = true;
  upload.mockReset().mockResolvedValue({ ok: true, data: {} });
  clock = new FakeClock();
  cameras = new FakeCameras();
  detector = new FakePoseDetector();
  detector.camera = [standingPose()];
  const detection = new PoseDetectionService(() => detector, clock);
  const camera = new CameraService(cameras, await StorageService.open(new MemoryDisk()));
  run = new PostureRun(camera, new PosePreviewController(detection, camera, clock), detection, clock);
  const classroom = { courses: vi.fn(), uploadTrainingReport: upload };
  posture = new PostureBaselineController(run, classroom, user, clock, { isInForeground });
  posture.onInit();
});

/** The camera delivers a picture in the middle of each second. */
async function live(seconds: number) {
  for (let i = 0; i < seconds; i++) {
    await clock.advance(500);
    cameras.shoot();
    await clock.advance(500);
  }
}

const shoulder = () => {
  const phase = posture.phase.value;
  return typeof phase === 'object' ? phase.report.posture.shoulder : phase;
};

test('a test of one minute is saved, by a second attempt as the same report', async () => {
  upload.mockResolvedValueOnce({ ok: false, why: 'offline', message: '', code: -1 });
  void posture.start();
  await live(59);
  expect([run.step.value, run.secondsLeft.value, posture.phase.value]).toEqual([2, 1, 'run']);
  await live(1);
  expect([shoulder(), posture.saving.value]).toEqual(['双肩基本水平', 'failed']);
  expect([cameras.on.size, cameras.frames.open, clock.pending]).toEqual([0, 0, 0]);

  await live(30);
  await posture.save();
  expect(posture.saving.value).toBe('saved');
  const [[first], [second]] = upload.mock.calls as [[object], [object]];
  expect(second).toEqual(first);
  expect(first).toMatchObject({
    reportUuid: expect.stringMatching(/^[0-9a-f-]{36}$/),
    durationSec: 60,
    startedAt: expect.stringMatching(/:00$/),
    localSummary: '高低肩：双肩基本水平；膝关节：未判断',
    rxReport: { courseCode: 'posture-baseline', standFrame: { a: 0.75 } },
  });
});

test('what is seen in the first three seconds of a step does not count, and nothing is nothing to save', async () => {
  void posture.start();
  await live(3);
  detector.camera = [];
  await live(57);
  expect([shoulder(), posture.saving.value, upload.mock.calls.length]).toEqual(['未判断', 'notMeasured', 0]);

  detector.camera = [standingPose()];
  user.isGuestOrUnavailable = true;
  void posture.start();
  await live(60);
  expect([shoulder(), posture.saving.value, upload.mock.calls.length]).toEqual(['双肩基本水平', 'guest', 0]);
});

test('a test that was interrupted goes on with the step it had reached', async () => {
  const failing = (detector.answer = Promise.reject(new Error('no network')));
  failing.catch(() => {});
  void posture.start();
  await live(1);
  expect(run.problem).toMatch("couldn't start");

  detector.answer = Promise.resolve();
  cameras.refusal = 'denied';
  void run.resume();
  await live(1);
  expect(run.problem).toMatch('permission denied');

  cameras.refusal = undefined;
  void run.resume();
  void run.resume(); // An impatient second tap.
  await live(30);
  expect([run.problem, run.step.value, run.secondsLeft.value]).toEqual([undefined, 1, 10]);

  for (const camera of cameras.on) camera.takeAway();
  await live(5);
  expect(run.problem).toMatch('disconnected');
  void run.resume();
  await live(10);

  isInForeground.value = false;
  await live(100);
  expect([cameras.on.size, clock.pending]).toEqual([0, 0]);
  isInForeground.value = true;
  await live(1);
  expect([run.step.value, run.secondsLeft.value]).toEqual([1, 19]);
  await live(39);
  expect([shoulder(), posture.saving.value]).toEqual(['双肩基本水平', 'saved']);
  expect(upload.mock.lastCall![0]).toMatchObject({ durationSec: 60 });
});

test.each(['detector', 'camera', 'test'])('leaving while the %s starts lets go of everything', async (what) => {
  let go = () => {};
  const wait = new Promise<void>((resolve) => (go = resolve));
  if (what === 'detector') detector.answer = wait;
  if (what === 'camera') cameras.ready = wait;
  void posture.start();
  await live(2);
  posture.onClose();
  go();
  await live(2);
  isInForeground.value = false;
  isInForeground.value = true;
  await live(60);
  expect([cameras.on.size, clock.pending, posture.phase.value]).toEqual([0, 0, 'run']);
});
