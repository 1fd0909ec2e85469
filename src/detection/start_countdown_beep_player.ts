import type { SoundPlayer } from '../platform/audio_player';
import { type Clock, within } from '../platform/clock';
import { logError } from '../platform/log';

const longestBeepMs = 1200;

/** The beeps of the 3-2-1 countdown. Each call resolves when its beep is over, or at once when it can't be heard. */
export class StartCountdownBeepPlayer {
  readonly #tick: SoundPlayer;
  readonly #start: SoundPlayer;
  #isDisposed = false;

  constructor(
    newPlayer: () => SoundPlayer,
    private readonly clock: Clock,
  ) {
    // Loaded ahead: a beep that comes late belies its number.
    const load = (name: string) => {
      const player = newPlayer();
      player.load(`/assets/audio/other/${name}.mp3`).catch(logFault);
      return player;
    };
    this.#tick = load('beep1');
    this.#start = load('beep2');
  }

  playTick = () => this.#play(this.#tick);

  playStart = () => this.#play(this.#start);

  dispose() {
    this.#isDisposed = true;
    this.#tick.dispose();
    this.#start.dispose();
  }

  async #play(beep: SoundPlayer) {
    if (this.#isDisposed || beep.durationMs === undefined) return;
    try {
      const end = beep.play().then(() => beep.finished());
      // Phones without a free loudspeaker can keep a sound waiting for ever.
      await within(this.clock, longestBeepMs, end);
    } catch (error) {
      logFault(error);
    }
  }
}

const logFault = (error: unknown) => logError('CountdownBeep', error);
