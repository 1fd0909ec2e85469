import { computed, signal } from '@preact/signals';
import { WorkoutClock } from '../../devices/workout_clock';
import type { Clock } from '../../platform/clock';

const delaySeconds = 30;

/** The rest between two groups. It ends a second after it has shown 0. */
export class RestCountdown {
  readonly countdownSeconds = signal(0);
  readonly #passedSeconds = signal(0);
  readonly remaining = computed(() => this.countdownSeconds.value - this.#passedSeconds.value);
  readonly #clock: WorkoutClock;

  constructor(
    restSeconds: number,
    private readonly onNext: () => void,
    clock: Clock,
  ) {
    this.countdownSeconds.value = restSeconds;
    this.#clock = new WorkoutClock(clock, (seconds) => this.#pass(seconds));
    this.#clock.start();
  }

  delay = () => void (this.countdownSeconds.value += delaySeconds);

  onClose() {
    this.#clock.stop();
  }

  #pass(seconds: number) {
    if (seconds <= this.remaining.peek()) {
      this.#passedSeconds.value += seconds;
      return;
    }
    this.#clock.stop();
    this.onNext();
  }
}
