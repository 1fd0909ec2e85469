import { expect, test, vi } from 'vitest';
import { FakeClock } from '../../platform/fake/clock';
import { RestCountdown } from './rest_countdown';

function rest(seconds: number) {
  const clock = new FakeClock();
  const onNext = vi.fn();
  return { clock, onNext, countdown: new RestCountdown(seconds, onNext, clock) };
}

test('a rest shows its 0 for a second; half a minute more can be had until then', async () => {
  const { clock, onNext, countdown } = rest(30);
  await clock.advance(12_000);
  expect(countdown.remaining.value).toBe(18);
  await clock.advance(18_000);
  expect([countdown.remaining.value, onNext.mock.calls.length]).toEqual([0, 0]);

  countdown.delay();
  expect([countdown.remaining.value, countdown.countdownSeconds.value]).toEqual([30, 60]);
  await clock.advance(30_000);
  expect(onNext).not.toHaveBeenCalled();
  await clock.advance(1000);
  expect(onNext).toHaveBeenCalledTimes(1);

  await clock.advance(10_000); // While the sheet moves away.
  countdown.onClose();
  expect([onNext.mock.calls.length, clock.pending]).toEqual([1, 0]);
});

test('a phone in the pocket, whose timers come late, still rests by the clock', async () => {
  const { clock, onNext, countdown } = rest(90);
  const now = clock.now();
  clock.now = () => now + 60_000;
  await clock.advance(1000);
  expect(countdown.remaining.value).toBe(30);
  clock.now = () => now + 120_000;
  await clock.advance(1000);
  expect(onNext).toHaveBeenCalledTimes(1);
});
