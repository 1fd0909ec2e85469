import type { Clock } from '../platform/clock';

/**
 * Goes on when the phone's clock is set back: else a training would stand until that has caught up. Whoever compares two
 * moments takes both from the same steady clock.
 */
export class SteadyClock implements Clock {
  #latest = -Infinity;
  #ahead = 0;

  constructor(private readonly clock: Clock) {}

  now() {
    const time = this.clock.now();
    this.#ahead = Math.max(this.#ahead, this.#latest - time);
    return (this.#latest = time + this.#ahead);
  }

  after(milliseconds: number, run: () => void) {
    return this.clock.after(milliseconds, run);
  }

  every(milliseconds: number, run: () => void) {
    return this.clock.every(milliseconds, run);
  }

  nextFrame() {
    return this.clock.nextFrame();
  }
}
