import type { Clock } from '../../platform/clock';

const pauseMs = 1000;
const patience = { asked: 10, milliseconds: 10_000 };

/** Asks again and again, until nobody answers any more. */
export class SmartBikePoll {
  #cancel?: () => void;
  #isSilent = false;
  #unanswered = 0;
  #answeredAt = 0;

  constructor(
    private readonly clock: Clock,
    /** Gets the number of the question, from 1 on. */
    private readonly ask: (number: number) => void,
  ) {}

  start() {
    this.stop();
    this.#unanswered = 0;
    let number = 0;
    this.#cancel = this.clock.every(pauseMs, () => {
      this.#unanswered++;
      // The questions count, too: a hidden page asks so seldom that the time alone says nothing.
      const wait = this.clock.now() - this.#answeredAt;
      if (this.#unanswered < patience.asked || wait <= patience.milliseconds) return this.ask(++number);
      this.stop();
      this.#isSilent = true;
    });
  }

  stop() {
    this.#cancel?.();
    this.#isSilent = false;
  }

  /** Whoever was silent is asked again from then on. */
  noteAnswer() {
    this.#answeredAt = this.clock.now();
    this.#unanswered = 0;
    if (this.#isSilent) this.start();
  }
}
