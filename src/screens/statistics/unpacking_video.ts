import { signal } from '@preact/signals';
import type { PoseVideos, PoseVideoSession } from '../../detection/pose_video_session';
import { type Clock, wait } from '../../platform/clock';
import { logError } from '../../platform/log';
import { encrypted } from '../../platform/safe_address';
import { settings } from '../../platform/settings';

/** The dialog has come to rest by then. */
const patienceMs = 1000;

/** The guide that a new slide board begins with. It plays again and again. */
export class UnpackingVideo {
  /** Missing while it loads, and for good when it can't be had. */
  readonly videoSession = signal<PoseVideoSession | undefined>(undefined);
  readonly #life = new AbortController();

  constructor(
    private readonly videos: Pick<PoseVideos, 'openUrl'>,
    private readonly clock: Clock,
  ) {}

  async onInit() {
    const life = this.#life.signal;
    await wait(this.clock, patienceMs, life);
    if (life.aborted) return;
    try {
      const session = await this.videos.openUrl(encrypted(settings.slideBoardVideo), { isAutoPlay: true, life });
      if (life.aborted) session.release();
      else this.videoSession.value = session;
    } catch (error) {
      if (!life.aborted) logError('UnpackingVideo', error);
    }
  }

  onClose() {
    this.#life.abort();
    this.videoSession.peek()?.release();
  }
}
