import { expect, test } from 'vitest';
import { WorkoutClock } from './workout_clock';

test('late timers of a hidden page lose no second', () => {
  let now = 5000;
  let tick = () => {};
  const told: number[] = [];
  const every = (_: number, run: () => void) => {
    tick = run;
    return () => {};
  };
  const clock = new WorkoutClock({ now: () => now, every } as never, (seconds) => told.push(seconds));
  clock.start();
  for (const moment of [5990, 7010, 67_400, 68_000, 3000, 4000]) {
    now = moment;
    tick();
  }
  now = 6700;
  clock.stop();
  clock.catchUp();
  expect([told, clock.isRunning]).toEqual([[1, 1, 60, 1, 1, 2], false]);
});
