import { signal } from '@preact/signals';
import { beforeEach, expect, test } from 'vitest';
import { CameraService } from '../../detection/camera_service';
import { DetectionEngine } from '../../detection/detection_engine';
import { PoseDetectionService } from '../../detection/pose_detection_service';
import { PosePreviewController } from '../../detection/pose_preview_controller';
import { FakeCameras } from '../../platform/fake/camera';
import { FakeClock } from '../../platform/fake/clock';
import { MemoryDisk } from '../../platform/fake/memory_disk';
import { FakePoseDetector, standingPose } from '../../platform/fake/pose_detector';
import type { DetectedPose } from '../../platform/pose_detector';
import { StorageService } from '../../platform/storage_service';
import { LocalCoachingCopy } from '../../pose/coach/local_coaching_copy';
import { poseLandmarkTypes } from '../../pose/pose_data';
import { TrainingCamera } from './training_camera';

let clock: FakeClock;
let cameras: FakeCameras;
let detector: FakePoseDetector;
let camera: TrainingCamera;

beforeEach(async () => {
  clock = new FakeClock();
  cameras = new FakeCameras();
  detector = new FakePoseDetector();
  const service = new CameraService(cameras, await StorageService.open(new MemoryDisk()));
  const detection = new PoseDetectionService(() => detector, clock);
  const engine = new DetectionEngine(detection, service, new LocalCoachingCopy(() => 0), clock);
  const preview = new PosePreviewController(detection, service, clock);
  camera = new TrainingCamera(service, preview, detection, engine, signal('scanning'), clock);
});

/** Someone whose legs are hidden from the knees on, `size` telling how near they are. */
function behindTable({ x = 0.5, size = 1, kneesSeenAt = 0 } = {}): DetectedPose {
  const pose = standingPose({ x });
  const landmarks = pose.landmarks.map((one, index) => {
    const isKnee = poseLandmarkTypes[index]!.endsWith('Knee');
    const isLeg = index >= 25;
    const y = isKnee && kneesSeenAt ? kneesSeenAt : one.y;
    const visibility = isLeg && !(isKnee && kneesSeenAt) ? 0.1 : one.visibility;
    return { ...one, x: x + (one.x - x) * size, y: 0.4 + (y - 0.4) * size, visibility };
  });
  return { ...pose, landmarks };
}

/** When people are told that the training is about to begin, and when it does, in seconds. */
async function startWith(person: (second: number) => DetectedPose[]) {
  const seconds: { told?: number; begins?: number } = {};
  const begin = clock.now();
  const now = () => Math.round((clock.now() - begin) / 1000);
  const run = new AbortController();
  const start = camera.findStance(run.signal).then(() => !run.signal.aborted && (seconds.begins = now()));
  for (let ms = 0; ms < 25_000; ms += 100) {
    detector.camera = person(ms / 1000);
    cameras.shoot();
    await clock.advance(100);
    if (camera.isPartEnough.value) seconds.told ??= now();
  }
  run.abort();
  await start;
  return seconds;
}

test.each<[string, (second: number) => DetectedPose[], Awaited<ReturnType<typeof startWith>>]>([
  ['the whole body is in sight', () => [standingPose()], { begins: 1 }],
  ['a table hides the legs', () => [behindTable()], { told: 3, begins: 8 }],
  [
    'a small room hides them, after a step back',
    (at) => [behindTable({ size: at < 5 ? 1.7 : 1.3 })],
    { told: 8, begins: 13 },
  ],
  ['they change their place', (at) => [behindTable({ x: at < 6 ? 0.3 : 0.6 })], { told: 3, begins: 14 }],
  [
    'they are out of sight for a moment',
    (at) => (Math.floor(at) === 5 ? [] : [behindTable()]),
    { told: 3, begins: 14 },
  ],
  ['they walk up and down', (at) => [behindTable({ x: 0.5 + 0.3 * Math.sin(at) })], {}],
  ['they still have to do with the phone', () => [behindTable({ size: 1.7 })], {}],
  ['they sit there', () => [behindTable({ kneesSeenAt: 0.64 })], {}],
  ['it is a poster at the far wall', () => [behindTable({ size: 0.35 })], {}],
])('how a start goes on when %s', async (_, person, expected) => {
  expect(await startWith(person)).toEqual(expected);
});
