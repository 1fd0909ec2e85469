import { type Clock, isRecent } from '../platform/clock';
import { logError } from '../platform/log';

/** Between two pictures: finding several people takes longer. */
const gapMs = { alone: 60, together: 80 };

/** Hands on the camera's pictures one at a time. While one is looked at, only the newest waits. */
export class PictureQueue {
  #waiting: VideoFrame | undefined;
  #isBusy = false;
  #lookedAt = -Infinity;

  /** `look` takes the picture over. */
  constructor(
    private readonly look: (picture: VideoFrame) => Promise<void>,
    private readonly clock: Clock,
  ) {}

  /** Nothing is copied. A picture that comes too soon after the last one isn't worth keeping. */
  add(picture: VideoFrame, playerCount: number) {
    const gap = playerCount > 1 ? gapMs.together : gapMs.alone;
    if (this.#isEarly(gap) && !this.#isBusy) return;
    this.clear();
    this.#waiting = picture.clone();
    void this.#next(gap);
  }

  clear() {
    this.#waiting?.close();
    this.#waiting = undefined;
  }

  #isEarly(gap: number) {
    return isRecent(this.clock, this.#lookedAt, gap);
  }

  async #next(gap: number) {
    const picture = this.#waiting;
    if (!picture || this.#isBusy || this.#isEarly(gap)) return;
    this.#waiting = undefined;
    this.#isBusy = true;
    this.#lookedAt = this.clock.now();
    await this.look(picture).catch((error: unknown) => logError('camera picture', error));
    this.#isBusy = false;
    void this.#next(gap);
  }
}
