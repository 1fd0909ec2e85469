import type { Clock } from '../platform/clock';

/** Timers may fire a moment before their second is full. */
const toleranceMs = 50;
/** A hidden page may be frozen for the whole night. Nobody knows then how long a workout went on, but hardly longer. */
const longestGapSeconds = 600;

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
