import { signal, type Signal } from '@preact/signals';

/** One thing that people tell of themselves. What they have set stays, whatever arrives later from their account. */
export class Answer<T> {
  readonly now: Signal<T>;
  /** What the account says, or a guess until then */
  known: T;
  /** The person has touched it. */
  isOwn = false;
  /** Neither the phone nor the account nor the person has said so. */
  readonly isGuess = signal(true);
  /** The account has answered that it doesn't know. */
  isMissing = false;

  constructor(
    guess: T,
    private readonly limit = (value: T) => value,
  ) {
    this.known = limit(guess);
    this.now = signal(this.known);
  }

  /**
   * To be saved: what the person has set, and what they left as it is, if the account has nothing of its own. What the
   * account has is never sent back: a slider that ends at 60 would make 60 of its 65.
   */
  get isNews() {
    return this.isOwn || this.isMissing;
  }

  set = (value: T) => {
    this.isOwn = true;
    this.isGuess.value = false;
    this.now.value = this.limit(value);
  };

  /** Undefined when the account doesn't say. */
  learn(value: T | undefined) {
    if (value === undefined) return;
    // A slider changes `now` while it is dragged, and calls `set` only at the end.
    const isTouched = this.isOwn || this.now.value !== this.known;
    this.isGuess.value = false;
    this.known = this.limit(value);
    if (!isTouched) this.now.value = this.known;
  }
}
