import { signal } from '@preact/signals';
import type { Clock } from '../platform/clock';
import { logError } from '../platform/log';
import { Newest } from '../platform/newest';
import type { PoseData } from '../pose/pose_data';

const gapMs = 900;

/** Keeps asking for the coach's pose before the training starts, so that the players can be scored already. */
export class PreviewReferencePoseSampler {
  readonly latest = signal<PoseData | undefined>(undefined);
  #endTimer = () => {};
  readonly #runs = new Newest();

  constructor(private readonly clock: Clock) {}

  start(sample: () => Promise<PoseData | undefined>) {
    this.stop({ clear: false });
    const run = this.#runs.begin();
    let isPulling = false;
    const pull = async () => {
      if (isPulling) return;
      isPulling = true;
      try {
        const pose = await sample();
        if (pose && !run.aborted) this.latest.value = pose;
      } catch (error) {
        logError('reference pose', error);
      }
      isPulling = false;
    };
    void pull();
    this.#endTimer = this.clock.every(gapMs, pull);
  }

  stop({ clear }: { clear: boolean }) {
    this.#endTimer();
    this.#runs.cancel();
    if (clear) this.latest.value = undefined;
  }
}
