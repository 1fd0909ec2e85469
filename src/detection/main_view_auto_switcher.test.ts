import { beforeEach, expect, test } from 'vitest';
import { FakeClock } from '../platform/fake/clock';
import { MainViewAutoSwitcher } from './main_view_auto_switcher';

let clock: FakeClock;
let switcher: MainViewAutoSwitcher;

beforeEach(() => {
  clock = new FakeClock();
  switcher = new MainViewAutoSwitcher(clock);
});

/** Evaluates every 400 ms and tells after how many milliseconds the views changed places. */
async function watch(seconds: number, seen: { coach: boolean; user: boolean }) {
  const begin = clock.now();
  const changes: number[] = [];
  const end = switcher.cameraIsMain.subscribe(() => void changes.push(clock.now() - begin));
  while (clock.now() - begin < seconds * 1000) {
    switcher.evaluate({
      trainingActive: true,
      lastReferencePoseAt: seen.coach ? clock.now() : begin - 1801,
      lastUserPoseAt: seen.user ? clock.now() - 1500 : undefined,
    });
    await clock.advance(400);
  }
  end();
  return changes.slice(1); // The first is the state at the beginning.
}

test('the camera is large for 5 s at a time while only the person is seen', async () => {
  expect(await watch(8, { coach: true, user: true })).toEqual([]);
  expect(await watch(14, { coach: false, user: true })).toEqual([3200, 8400, 12_000]);
  expect(await watch(6, { coach: true, user: true })).toEqual([3200]);
  expect(await watch(8, { coach: false, user: false })).toEqual([]);
});

test('a change by hand holds until the training ends', async () => {
  switcher.pinManualToggle();
  expect(await watch(20, { coach: true, user: false })).toEqual([]);
  expect(switcher.cameraIsMain.value).toBe(true);

  switcher.evaluate({ trainingActive: false, lastReferencePoseAt: undefined, lastUserPoseAt: undefined });
  expect(switcher.cameraIsMain.value).toBe(false);
  expect(await watch(4, { coach: false, user: true })).toEqual([3200]);
});
