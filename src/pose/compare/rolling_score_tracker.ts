import { clamp, mean } from '../../platform/numbers';

const windowMs = 3000;

/** The live score of the last three seconds. Its best moment counts extra, so that one bad frame doesn't show. */
export class RollingScoreTracker {
  #samples: { at: number; score: number }[] = [];

  /** Takes a score and gives the rolling one. `at` is in milliseconds. */
  add(at: number, score: number): number {
    this.#samples.push({ at, score: clamp(score) });
    this.#samples = this.#samples.filter((sample) => sample.at >= at - windowMs);
    const scores = this.#samples.map((sample) => sample.score);
    return clamp(0.58 * mean(scores) + 0.42 * Math.max(...scores), 0, 0.995);
  }

  reset() {
    this.#samples = [];
  }
}
