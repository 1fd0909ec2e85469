import { expect, test } from 'vitest';
import { FakeAudioPlayer } from '../platform/fake/audio_player';
import { FakeClock } from '../platform/fake/clock';
import { StartCountdownBeepPlayer } from './start_countdown_beep_player';

test('a countdown waits for its beeps, but not for one that hangs or is missing', async () => {
  const clock = new FakeClock();
  const players: FakeAudioPlayer[] = [];
  const newPlayer = () => {
    players.push(new FakeAudioPlayer());
    return players.at(-1)!;
  };
  const beeps = new StartCountdownBeepPlayer(newPlayer, clock);
  const [tick, start] = players as [FakeAudioPlayer, FakeAudioPlayer];
  const isOver = async (beep: Promise<void>, afterMs: number) => {
    let over = false;
    void beep.then(() => (over = true));
    await clock.advance(afterMs);
    return over;
  };

  const first = beeps.playTick();
  expect(await isOver(first, 100)).toBe(false);
  tick.end();
  expect(await isOver(first, 0)).toBe(true);

  const hanging = beeps.playStart();
  expect(await isOver(hanging, 1199)).toBe(false);
  expect(await isOver(hanging, 1)).toBe(true);

  tick.durationMs = undefined; // It could not be loaded.
  expect(await isOver(beeps.playTick(), 0)).toBe(true);
  beeps.dispose();
  expect(await isOver(beeps.playStart(), 0)).toBe(true);

  expect([...tick.played, ...start.played]).toEqual(['/assets/audio/other/beep1.mp3', '/assets/audio/other/beep2.mp3']);
  expect([tick.isDisposed, start.isDisposed, clock.pending]).toEqual([true, true, 0]);
});
