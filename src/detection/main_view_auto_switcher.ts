import { signal } from '@preact/signals';
import type { Clock } from '../platform/clock';

const referenceFreshMs = 1800;
const userFreshMs = 1500;
/** How long the other view must have been wanted, and how long the last change must lie back. */
const holdMs = 3000;
const longestCameraMs = 5000;

/**
 * Chooses what is shown large during a training: the video, or the camera for a while when only the person can be seen
 * and not the coach.
 */
export class MainViewAutoSwitcher {
  readonly cameraIsMain = signal(false);
  #isPinned = false;
  #otherWantedSince: number | undefined;
  #lastSwitchAt: number | undefined;

  constructor(private readonly clock: Clock) {}

  /** Called again and again. The moments are those at which the detector last saw each of them. */
  evaluate(now: {
    trainingActive: boolean;
    lastReferencePoseAt: number | undefined;
    lastUserPoseAt: number | undefined;
  }) {
    if (!now.trainingActive) return this.reset();
    if (this.#isPinned) return;

    const time = this.clock.now();
    this.#lastSwitchAt = Math.min(this.#lastSwitchAt ?? time, time); // The phone's clock may be set back.
    const isFresh = (seenAt: number | undefined, limit: number) => seenAt !== undefined && time - seenAt <= limit;
    const wantsCamera = isFresh(now.lastUserPoseAt, userFreshMs) && !isFresh(now.lastReferencePoseAt, referenceFreshMs);
    const shownMs = time - this.#lastSwitchAt;

    if (this.cameraIsMain.value && shownMs >= longestCameraMs) return this.#show(false);
    if (wantsCamera === this.cameraIsMain.value) {
      this.#otherWantedSince = undefined;
      return;
    }
    this.#otherWantedSince = Math.min(this.#otherWantedSince ?? time, time);
    if (shownMs >= holdMs && time - this.#otherWantedSince >= holdMs) this.#show(wantsCamera);
  }

  /** The person swaps the views, and that holds until the training ends. */
  pinManualToggle() {
    this.#isPinned = true;
    this.#show(!this.cameraIsMain.value);
  }

  reset() {
    this.#isPinned = false;
    this.#show(false);
    this.#lastSwitchAt = undefined;
  }

  #show(camera: boolean) {
    this.cameraIsMain.value = camera;
    this.#otherWantedSince = undefined;
    this.#lastSwitchAt = this.clock.now();
  }
}
