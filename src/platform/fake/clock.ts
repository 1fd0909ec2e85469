import type { Clock } from '../clock';

interface Timer {
  due: number;
  every?: number;
  run: () => void;
}

/** Stands still until a test moves it. */
export class FakeClock implements Clock {
  readonly #timers = new Set<Timer>();

  constructor(private time = Date.UTC(2026, 0, 5, 8)) {}

  now = () => this.time;

  after = (milliseconds: number, run: () => void) => this.#add({ due: this.time + milliseconds, run });

  every = (milliseconds: number, run: () => void) =>
    this.#add({ due: this.time + milliseconds, every: Math.max(1, milliseconds), run });

  nextFrame = () => new Promise<void>((resolve) => void this.after(0, resolve));

  /** Runs what falls due on the way, in order, and lets promises settle after each. */
  async advance(milliseconds: number) {
    const end = this.time + milliseconds;
    await settle();
    for (;;) {
      const next = [...this.#timers].filter((timer) => timer.due <= end).sort((a, b) => a.due - b.due)[0];
      if (!next) break;
      this.time = Math.max(this.time, next.due);
      if (next.every) next.due += next.every;
      else this.#timers.delete(next);
      next.run();
      await settle();
    }
    this.time = end;
  }

  /** How many timers still run: 0 after everything was ended. */
  get pending() {
    return this.#timers.size;
  }

  #add(timer: Timer) {
    this.#timers.add(timer);
    return () => void this.#timers.delete(timer);
  }
}

const settle = () => new Promise((resolve) => setImmediate(resolve));
