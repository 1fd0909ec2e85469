import { beforeEach, expect, test } from 'vitest';
import { FakeCameras } from '../platform/fake/camera';
import { FakeClock } from '../platform/fake/clock';
import { MemoryDisk } from '../platform/fake/memory_disk';
import { FakePoseDetector, standingPose } from '../platform/fake/pose_detector';
import { StorageService } from '../platform/storage_service';
import { CameraService } from './camera_service';
import { PoseDetectionService } from './pose_detection_service';
import { PosePreviewController } from './pose_preview_controller';

const clock = new FakeClock();
let cameras: FakeCameras;
let detector: FakePoseDetector;
let camera: CameraService;
let preview: PosePreviewController;
/** How many people each looked-at picture showed. */
let seen: number[];

beforeEach(async () => {
  cameras = new FakeCameras();
  detector = new FakePoseDetector();
  camera = new CameraService(cameras, await StorageService.open(new MemoryDisk()));
  const service = new PoseDetectionService(() => detector, clock);
  await service.ensureInitialized();
  preview = new PosePreviewController(service, camera, clock);
  seen = [];
  preview.poses.subscribe((poses) => void seen.push(poses.length));
  seen = [];
});

async function shoot(...gapsMs: number[]) {
  for (const gap of gapsMs) {
    await clock.advance(gap);
    cameras.shoot();
  }
  await clock.advance(0);
}

test('looks at one picture at a time, at a pace that the number of people sets', async () => {
  preview.start();
  await camera.initialize();
  await shoot(100);
  expect(seen).toEqual([]); // It began before there was a camera.

  detector.camera = [standingPose({ x: 0.3 }), standingPose({ x: 0.7, visibility: 0.45 })];
  preview.start();
  await shoot(100, 50, 20);
  expect(seen).toEqual([1, 1]); // The faint one only counts among players.

  preview.setMaxPoses(2);
  await shoot(70, 20);
  expect(seen).toEqual([1, 1, 2]);

  let answer = () => {};
  detector.answer = new Promise<void>((resolve) => (answer = resolve));
  await shoot(100, 100, 100, 100);
  answer();
  await clock.advance(0);
  expect(seen).toEqual([1, 1, 2, 2, 2]); // Of those that came meanwhile only the newest.
  expect(cameras.frames.open).toBe(0);
});

test('after a stop nothing comes any more, and the last poses stay only if asked for', async () => {
  detector.camera = [standingPose()];
  await camera.initialize();
  preview.start();
  await shoot(100);
  preview.stop({ clearPoses: false });
  expect(preview.poses.value).toHaveLength(1);

  preview.start();
  await clock.advance(100);
  cameras.shoot();
  preview.stop(); // While the picture is with the detector.
  await shoot(100);
  expect(seen).toEqual([1, 0]);
});
