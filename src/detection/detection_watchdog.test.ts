import { expect, test } from 'vitest';
import { FakeClock } from '../platform/fake/clock';
import { DetectionWatchdog } from './detection_watchdog';
import type { PoseDetectionService } from './pose_detection_service';

test('a detector that takes long to start gets more time after each restart, until it has seen something', async () => {
  const clock = new FakeClock();
  let begin = clock.now();
  const restarts: number[] = [];
  const restart = async () => void restarts.push((clock.now() - begin) / 1000);
  const watchdog = new DetectionWatchdog({ restart } as PoseDetectionService, () => {}, clock);
  const hang = async (seconds: number) => {
    const since = clock.now();
    for (let second = 0; second < seconds; second++) {
      await clock.advance(1000);
      const ms = clock.now() - Math.max(since, begin + 1000 * (restarts.at(-1) ?? 0));
      watchdog.check({ start: 0, picture: 0, isUserSeen: true, detectorCall: ms, userPose: ms, comparison: ms + 1000 });
    }
  };
  await hang(80);
  expect(restarts).toEqual([11, 32, 73]);

  watchdog.check({ start: 0, picture: 0, isUserSeen: true, detectorCall: 0, userPose: 0, comparison: 0 });
  begin = clock.now();
  restarts.length = 0;
  await hang(15);
  expect(restarts).toEqual([11]);
});
