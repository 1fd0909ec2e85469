import { computed, effect, signal, untracked } from '@preact/signals';
import type { PoseVideos, PoseVideoSession, VideoPlaybackHandle } from '../../detection/pose_video_session';
import { lessonVideo, type VideoCacheService } from '../../detection/video_cache_service';
import { translate } from '../../l10n/translate';
import type { Clock } from '../../platform/clock';
import { guarded, logError } from '../../platform/log';
import { Newest } from '../../platform/newest';
import { clamp } from '../../platform/numbers';
import type { Lesson } from './lesson';

/** A picture a little before the end: behind the last one, players show black. */
const lastPictureMs = 80;
/** Progress is drawn when it moved by that much, or after that time. */
const visibleStep = 0.02;
const redrawMs = 250;
/** A longer way forward was a jump, and nobody trained meanwhile. */
const longestStep = 0.05;

/** The lesson's video. It plays while it is wanted and nothing holds it. */
export class LessonVideo implements VideoPlaybackHandle {
  readonly session = signal<PoseVideoSession | undefined>(undefined);
  readonly state = signal<'loading' | 'ready' | 'failed'>('loading');
  /** How the loading goes, or why it failed, in the person's language. */
  readonly status = signal('');
  /** From 0 to 1; undefined before the download begins. */
  readonly downloaded = signal<number | undefined>(undefined);
  /** From 0 to 1. For drawing: `positionMs` is exact. */
  readonly progress = signal(0);
  /** The part of the lesson during which the person moved along: as much of its calories is burnt. */
  readonly followedShare = signal(0);
  /** For views that need no redraw in between. */
  readonly secondsPlayed = computed(() => Math.trunc(this.positionMs / 1000));
  /** Whether the person moves along just now. */
  isFollowed = () => false;
  /** In `Files`; `''` until it is there. */
  path = '';

  #isWanted = false;
  #isSilent = false;
  readonly #holds = new Set<{ isRest: boolean }>();
  #drawnAt = 0;
  readonly #loads = new Newest();
  readonly #endWatch: () => void;

  constructor(
    private readonly lesson: Pick<Lesson, 'videoUrl' | 'id' | 'videoMd5'>,
    private readonly cache: Pick<VideoCacheService, 'getOrDownload'>,
    private readonly videos: Pick<PoseVideos, 'openLocal'>,
    private readonly clock: Clock,
  ) {
    this.#endWatch = effect(() => {
      const session = this.session.value;
      if (!session?.isReady) return;
      const { positionMs, durationMs, isPlaying } = session;
      untracked(() => {
        this.#draw(positionMs, durationMs);
        if (!isPlaying) session.resumeIfInterrupted();
      });
    });
  }

  get positionMs() {
    return this.session.value?.positionMs ?? 0;
  }

  get durationMs() {
    return this.session.value?.durationMs;
  }

  get isPlaying() {
    return this.session.value?.isPlaying ?? false;
  }

  /** Stands still because the lesson wants it to, and for no other reason. */
  get isResting() {
    return this.#isWanted && this.#holds.size > 0 && [...this.#holds].every(({ isRest }) => isRest);
  }

  get isCompleted() {
    return this.session.value?.isCompleted ?? false;
  }

  /** It was playable, and isn't any more. */
  get isBroken() {
    return this.session.value?.isReady === false;
  }

  /** Also for another try after a failure. */
  load = async () => {
    const turn = this.#loads.begin();
    const { videoUrl: url, id: courseId, videoMd5: md5 } = this.lesson;
    const { positionMs } = this;
    this.#close();
    this.downloaded.value = undefined;
    this.status.value = translate('preparingVideoCache');
    this.state.value = 'loading';

    const found = await this.cache.getOrDownload(url, lessonVideo({ url, courseId, md5 }), {
      life: turn,
      onProgress: ({ received, total, fromCache }) => {
        if (turn.aborted) return;
        this.downloaded.value = total ? clamp(received / total) : 0;
        this.status.value = translate(fromCache ? 'localCacheHit' : 'cachingVideo');
      },
    });
    if (turn.aborted) return;
    if (!found.ok) return this.#fail(found.message);
    const { path, fromCache } = found.data;
    this.path = path;
    if (await this.#open(turn, positionMs))
      this.status.value = translate(fromCache ? 'localCacheHit' : 'videoCacheComplete');
  };

  /** Resolves with what is wrong, if the video can't be played. One that broke is opened again before. */
  ensureReady = async (): Promise<string | undefined> => {
    if (this.session.peek()?.isReady) return undefined;
    const isOpen = this.path && (await this.#open(this.#loads.begin(), this.positionMs));
    return isOpen ? undefined : translate('videoNotReady');
  };

  async play() {
    this.#isWanted = true;
    if (!this.#holds.size) await this.session.peek()?.play();
  }

  pause() {
    this.#isWanted = false;
    this.session.peek()?.pause();
  }

  /** For a rest of the lesson's own, a cue that needs silence, or while nobody looks. Returns what lets go again. */
  hold({ isRest = false } = {}): () => void {
    const mine = { isRest };
    this.#holds.add(mine);
    this.session.peek()?.pause();
    return () => {
      if (this.#holds.delete(mine) && this.#isWanted) void guarded('PoseComparison', () => this.play());
    };
  }

  async rewind() {
    this.pause();
    this.followedShare.value = 0;
    if (this.#isSilent) {
      this.#isSilent = false; // Whoever still hears music of their own will say so again.
      await this.#open(this.#loads.begin(), 0);
    } else await this.session.peek()?.seekTo(0);
  }

  async skipTo(positionMs: number) {
    if (positionMs > this.positionMs) await this.session.peek()?.seekTo(positionMs);
  }

  /** The last picture stays while the report is made. */
  async freezeAtEnd() {
    this.pause();
    const { durationMs } = this;
    if (durationMs) await this.session.peek()?.seekTo(Math.max(0, durationMs - lastPictureMs));
  }

  onClose() {
    this.#loads.cancel();
    this.#endWatch();
    this.#close();
  }

  /** In the middle of a lesson it goes on where it broke off. */
  async #open(turn: AbortSignal, positionMs: number) {
    try {
      const session = await this.videos.openLocal(this.path, { isSilent: this.#isSilent, life: turn });
      session.onOutplayed = this.#goOnSilently;
      if (positionMs && !turn.aborted) await session.seekTo(positionMs);
      if (turn.aborted) {
        session.release();
        return false;
      }
      this.#close();
      this.session.value = session;
      this.state.value = 'ready';
      return true;
    } catch (error) {
      if (turn.aborted) return false;
      logError('PoseComparison', error);
      this.#fail(translate('videoLoadFailed'));
      return false;
    }
  }

  /** People train to music of their own. */
  readonly #goOnSilently = async () => {
    this.#isSilent = true;
    if ((await this.#open(this.#loads.begin(), this.positionMs)) && this.#isWanted) await this.play();
  };

  #fail(why: string) {
    this.status.value = why;
    this.state.value = 'failed';
  }

  #close() {
    this.session.peek()?.release();
    this.session.value = undefined;
  }

  #draw(positionMs: number, durationMs: number | undefined) {
    const share = durationMs ? clamp(positionMs / durationMs) : 0;
    const step = share - this.progress.peek();
    const now = this.clock.now();
    if (Math.abs(step) < visibleStep && now - this.#drawnAt < redrawMs) return;
    this.#drawnAt = now;
    this.progress.value = share;
    if (step > 0 && step < longestStep && this.isFollowed()) {
      this.followedShare.value = clamp(this.followedShare.peek() + step);
    }
  }
}
