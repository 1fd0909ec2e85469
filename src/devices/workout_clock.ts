import type { Clock } from '../platform/clock';

/** Timers may fire a moment before their second is full. */
const toleranceMs = 50;
/** A hidden page may be frozen for the whole night. Nobody knows then how long a workout went on, but hardly longer. */
const longestGapSeconds = 600;

/** How long a massage went on while nobody heard of it, by the device's own time */
export class UnheardTime {
  #last?: { elapsed: number; moment: number };

  constructor(private readonly clock: Clock) {}

  /**
   * To be called with each report: links fall silent some seconds before phones call them lost. `elapsed` are seconds that
   * only rise, such as those left below 0. Whole seconds since the last report; 0 if the device has begun anew meanwhile.
   */
  hear(elapsed: number) {
    const last = this.#last;
    const moment = this.clock.now();
    this.#last = { elapsed, moment };
    if (!last) return 0;
    const passed = elapsed - last.elapsed;
    const most = (moment - last.moment) / 1000 + 2; // Both clocks may be in the middle of a second.
    return passed > 0 && passed <= most ? passed : 0;
  }

  /** It has ended, or belongs to somebody who has logged out. */
  forget() {
    this.#last = undefined;
  }
}

/**
 * Times workouts of devices that don't. Timers of a hidden page come late, so each time it tells how many seconds have
 * passed.
 */
export class WorkoutClock {
  #cancel?: () => void;
  #countedUntil = 0;

  constructor(
    private readonly clock: Clock,
    private readonly onSeconds: (seconds: number) => void,
  ) {}

  get isRunning() {
    return this.#cancel !== undefined;
  }

  start() {
    this.#cancel?.();
    this.#countedUntil = this.clock.now();
    this.#cancel = this.clock.every(1000, this.catchUp);
  }

  /** To be called before anything changes for which the time counts: a pause, say. */
  catchUp = () => {
    if (!this.#cancel) return;
    const passed = this.clock.now() - this.#countedUntil;
    const seconds = Math.floor((passed + toleranceMs) / 1000);
    if (seconds === 0) return;
    this.#countedUntil += seconds * 1000;
    if (seconds > 0) this.onSeconds(Math.min(seconds, longestGapSeconds)); // Otherwise the phone's clock was set back.
  };

  stop() {
    this.catchUp();
    this.#cancel?.();
    this.#cancel = undefined;
  }
}
