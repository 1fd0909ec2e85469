import { signal, type Signal } from '@preact/signals';

/** One thing that people tell of themselves. What they have set stays, whatever arrives later from their account. */
export class Answer<T> {
  readonly now: Signal<T>;
  /** What the account says, or a guess until then */
  known: T;
  isKnown = false;
  /** The person has touched it. */
  isOwn = false;

  constructor(
    guess: T,
    private readonly limit = (value: T) => value,
  ) {
    this.known = limit(guess);
    this.now = signal(this.known);
  }

  set = (value: T) => {
    this.isOwn = true;
    this.now.value = this.limit(value);
  };

  /** Undefined when the account doesn't say. */
  learn(value: T | undefined) {
    if (value === undefined) return;
    const isTouched = this.isOwn || this.now.value !== this.known; // A slider moves it before it is let go.
    this.isKnown = true;
    this.known = this.limit(value);
    if (!isTouched) this.now.value = this.known;
  }
}
