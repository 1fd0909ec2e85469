import { median } from '../../platform/numbers';

/** Notices that a person moves much less than they did before. */
export class SelfAmplitudeTracker {
  #history: number[] = [];
  #lastSampleAt = -Infinity;
  #lowStreak = 0;

  /** `ratio` is the person's range of motion divided by the reference's; `at` is in milliseconds. */
  add(at: number, ratio: number) {
    const baseline = this.baseline;
    if (baseline !== undefined && ratio < 0.4 * baseline) {
      this.#lowStreak++; // Kept out of the history, or the baseline would sink with the person.
      return;
    }
    this.#lowStreak = 0;
    if (at - this.#lastSampleAt < 1000) return;
    this.#lastSampleAt = at;
    this.#history = [...this.#history, ratio].slice(-20);
  }

  /** What is usual for this person, once that is known. */
  get baseline(): number | undefined {
    return this.#history.length >= 3 ? median(this.#history) : undefined;
  }

  get selfDrop(): boolean {
    return this.#lowStreak >= 10;
  }

  /** Forgives the current drop: there is a good reason for it. */
  hold() {
    this.#lowStreak = 0;
  }

  reset() {
    this.#history = [];
    this.#lastSampleAt = -Infinity;
    this.#lowStreak = 0;
  }
}
