import { expect, test } from 'vitest';
import { FakeClock } from '../platform/fake/clock';
import { FakePoseDetector } from '../platform/fake/pose_detector';
import { DetectionWatchdog } from './detection_watchdog';
import { PoseDetectionService } from './pose_detection_service';

const fine = { start: 0, detectorCall: 0, picture: 0, userPose: 0, comparison: 0, referencePose: 0, isUserSeen: true };

test.each([
  ['a detector', true],
  ['the video’s detector, beside one that sees the person,', false],
])('%s that takes long to start gets more time after each restart, until it has seen something', async (_, isBlind) => {
  const clock = new FakeClock();
  let begin = clock.now();
  const restarts: number[] = [];
  const restart = async () => void restarts.push((clock.now() - begin) / 1000);
  const watchdog = new DetectionWatchdog({ restart, isReady: true } as PoseDetectionService, () => {}, clock);
  const hang = async (seconds: number) => {
    const since = clock.now();
    for (let second = 0; second < seconds; second++) {
      await clock.advance(1000);
      const ms = clock.now() - Math.max(since, begin + 1000 * (restarts.at(-1) ?? 0));
      const person = isBlind ? { userPose: ms, comparison: ms + 1000 } : { userPose: 0, comparison: 0 };
      watchdog.check({ ...fine, ...person, detectorCall: ms, referencePose: ms + 1000 });
    }
  };
  await hang(80);
  expect(restarts).toEqual([11, 32, 73]);

  watchdog.check(fine);
  begin = clock.now();
  restarts.length = 0;
  await hang(15);
  expect(restarts).toEqual([11]);
});

test('a restart that fails is followed by another start', async () => {
  const clock = new FakeClock();
  let answer = Promise.resolve();
  const service = new PoseDetectionService(() => Object.assign(new FakePoseDetector(), { answer }), clock);
  const watchdog = new DetectionWatchdog(service, () => {}, clock);
  await service.ensureInitialized();

  answer = Promise.reject(new Error('no memory'));
  watchdog.check({ ...fine, detectorCall: 11_000 });
  await clock.advance(12_000);
  expect(service.isReady).toBe(false);
  answer = Promise.resolve();
  watchdog.check({ ...fine, start: 60_000, isUserSeen: false });
  await clock.advance(0);
  expect(service.isReady).toBe(true);
});
