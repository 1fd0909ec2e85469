import type { Clock } from '../platform/clock';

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

  /** Nothing is copied. At least `gapMs` lie between two pictures: one that comes too early isn't worth keeping. */
  add(picture: VideoFrame, gapMs: number) {
    const isEarly = this.clock.now() - this.#lookedAt < gapMs;
    if (isEarly && !this.#isBusy) return;
    this.clear();
    this.#waiting = picture.clone();
    void this.#next(gapMs);
  }

  clear() {
    this.#waiting?.close();
    this.#waiting = undefined;
  }

  async #next(gapMs: number) {
    const picture = this.#waiting;
    if (!picture || this.#isBusy || this.clock.now() - this.#lookedAt < gapMs) return;
    this.#waiting = undefined;
    this.#isBusy = true;
    this.#lookedAt = this.clock.now();
    await this.look(picture).finally(() => (this.#isBusy = false));
    void this.#next(gapMs);
  }
}
