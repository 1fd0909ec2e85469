import type { Pedometer, PedometerAccess } from '../pedometer';

/** Counts what a test walks. `answer` is what the person says when asked. */
export class FakePedometer implements Pedometer {
  asked = 0;
  #listeners = new Set<(count: number) => void>();

  constructor(
    private state: PedometerAccess = 'allowed',
    private readonly answer: PedometerAccess = 'allowed',
    private count = 1,
  ) {}

  access = async () => this.state;

  async ask() {
    this.asked++;
    return (this.state = this.answer);
  }

  watch(onCount: (count: number) => void, life: AbortSignal) {
    this.#listeners.add(onCount);
    life.addEventListener('abort', () => this.#listeners.delete(onCount));
    onCount(this.count);
  }

  walk(steps: number) {
    this.count += steps;
    for (const listener of this.#listeners) listener(this.count);
  }

  /** The phone was restarted. */
  restart(count: number) {
    this.count = 0;
    this.walk(count);
  }

  get isWatched() {
    return this.#listeners.size > 0;
  }
}
