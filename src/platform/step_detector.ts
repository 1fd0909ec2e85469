/** Milliseconds in which the pull of the earth is told apart from movement. */
const gravityMs = 1000;

/** Milliseconds of smoothing, twice in a row: after less, the heel's knock would often count as a step of its own. */
const noiseMs = 60;

/** m/s², smoothed. Steps on a soft floor with the phone held before the eyes reach about 1. */
const leastSwing = 0.4;

/** Of a step: nobody's foot is faster, and after a longer pause walking begins anew. */
const shortestMs = 250;
const longestMs = 1500;

/** Who picks the phone up shakes it too, but not in time. */
const stepsUntilSure = 5;

/** Tells steps by how strongly the phone is pulled: once a step, that rises and falls. */
export class StepDetector {
  #gravity?: number;
  #roughSwing = 0;
  #swing = 0;
  #isUp = false;
  #readAt = 0;
  #stepAt = -Infinity;
  #stepsInTime = 0;

  /** `pull` in m/s², gravity included; `at` in milliseconds. Answers how many steps are now known to have been taken. */
  add(pull: number, at: number): number {
    const passed = at - this.#readAt;
    this.#readAt = at;
    this.#gravity = this.#gravity === undefined ? pull : towards(this.#gravity, pull, passed / gravityMs);
    this.#roughSwing = towards(this.#roughSwing, pull - this.#gravity, passed / noiseMs);
    this.#swing = towards(this.#swing, this.#roughSwing, passed / noiseMs);

    if (this.#swing < 0) this.#isUp = false;
    if (this.#isUp || this.#swing < leastSwing || at - this.#stepAt < shortestMs) return 0;
    this.#isUp = true;
    this.#stepsInTime = at - this.#stepAt > longestMs ? 1 : this.#stepsInTime + 1;
    this.#stepAt = at;
    if (this.#stepsInTime < stepsUntilSure) return 0;
    return this.#stepsInTime === stepsUntilSure ? stepsUntilSure : 1;
  }
}

/** Whatever the pace of the readings, the same time brings it as near. */
const towards = (from: number, to: number, spans: number) => to + (from - to) * Math.exp(-spans);
