import { signal, type Signal } from '@preact/signals';

/** One thing that people tell of themselves. What they have set stays, whatever arrives later from their account. */
export class Answer<T> {
  readonly now: Signal<T>;
  /**
   * Only what is new to the account is saved: what the person has set, and what they left as it is where the account has
   * nothing that can be read.
   */
  state: 'guessed' | 'known' | 'new' = 'guessed';
  #known: T | undefined;

  constructor(
    guess: T,
    /** Keeps what people set within the range that is offered, or as far beyond it as what was known of them before. */
    private readonly limit = (value: T, _known?: T) => value,
  ) {
    this.now = signal(limit(guess));
  }

  set = (value: T) => {
    this.state = 'new';
    this.now.value = this.limit(value, this.#known);
  };

  /** `value` is undefined where phone or account has nothing that can be read. */
  learn(value: T | undefined, isFromAccount = false) {
    if (this.state === 'new') return;
    if (value !== undefined) {
      this.state = 'known';
      this.now.value = this.#known = value;
    } else if (isFromAccount) this.state = 'new';
  }
}
