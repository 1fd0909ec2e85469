import { computed, signal } from '@preact/signals';
import type { PoseVideos, PoseVideoSession } from '../../detection/pose_video_session';
import { lessonVideo, type VideoCacheService } from '../../detection/video_cache_service';
import type { Clock } from '../../platform/clock';
import { logDebug, logError } from '../../platform/log';
import type { Route } from '../../platform/navigator';
import { whenTrue } from '../../platform/when_true';
import { VideoPanel } from './video_panel';

declare module '../../platform/navigator' {
  interface RouteMap {
    /** `courseId` and `videoMd5` let the preview of a lesson and its training share one file on the phone. */
    '/video': { in: { link: string; courseId?: string; videoMd5?: string } };
  }
}

/**
 * Plays one video: from the phone if it is there, else from its address, while a copy comes for the next time. On a slow
 * connection the copy would take half of it from the video.
 */
export class VideoController {
  readonly panel = signal<VideoPanel | undefined>(undefined);
  readonly loadFailed = signal(false);

  readonly #life = new AbortController();
  #endWatch = () => {};

  constructor(
    private readonly route: Pick<Route<'/video'>, 'arguments' | 'orientation' | 'isCovered' | 'onBack'>,
    private readonly cache: Pick<VideoCacheService, 'tryGetCached' | 'getOrDownload'>,
    private readonly videos: Pick<PoseVideos, 'openLocal' | 'openUrl'>,
    private readonly clock: Clock,
  ) {}

  async onInit() {
    const { link: url, courseId, videoMd5: md5 } = this.route.arguments;
    const video = lessonVideo({ url, courseId, md5 });
    const life = this.#life.signal;
    try {
      const kept = await this.cache.tryGetCached(video);
      const session = await (kept
        ? this.videos.openLocal(kept.path, { isLooping: true, life })
        : this.videos.openUrl(url, { life }));
      if (life.aborted) return session.release();
      this.#show(session);
      if (kept) return;
      await whenTrue(
        computed(() => !session.player.isLoading),
        life,
      );
    } catch (error) {
      if (life.aborted) return;
      logError('Video', error);
      this.loadFailed.value = true;
      return;
    }
    const copy = await this.cache.getOrDownload(url, video, { life });
    if (!copy.ok) logDebug('Video', 'prefetch skipped', copy.why);
  }

  onClose() {
    this.#life.abort();
    this.#endWatch();
    this.panel.value?.onClose();
    this.panel.value = undefined;
  }

  #show(session: PoseVideoSession) {
    const panel = new VideoPanel(session, this.route, this.clock);
    this.panel.value = panel;
    this.route.onBack = () => {
      if (!panel.isFullScreen.value) return true;
      panel.toggleFullScreen();
      return false;
    };
    // A page on its way out counts as covered, too: nothing may be heard of it any more.
    this.#endWatch = this.route.isCovered.subscribe((isCovered) => {
      if (isCovered) session.pause();
    });
    if (!this.route.isCovered.value) void panel.play();
  }
}
