import { type Clock, isRecent } from '../platform/clock';
import { logDebug, logError } from '../platform/log';
import type { OpenVideoOptions, OpenVideoPlayer, VideoPlayer, VideoSource } from '../platform/video_player';

const normalVolume = 1;
const duckedVolume = 0.12;
const defaultAspectRatio = 16 / 9;
/** A video can stop a little before its end without saying that it ended. */
const completionTailMs = 350;
const completedShare = 0.97;
const resumeGapMs = 800;
const resumeEveryMs = 3000;
/** So soon after the video has taken the sound back, somebody wants to hear something else. */
const insistsWithinMs = 60_000;
/** Whoever is in a call stops it sooner. */
const heardMs = 1000;

/** What the detection needs to follow a video without knowing its player. */
export type VideoPlaybackHandle = Pick<
  PoseVideoSession,
  'positionMs' | 'durationMs' | 'isPlaying' | 'play' | 'pause'
> & {
  /** Stands still as part of the lesson: the coach explains something, or people rest. */
  readonly isResting?: boolean;
};

const logFault = (error: unknown) => logError('PoseVideo', error);

/** The music under a training. There is none yet: all it does is to number the lines for which the sound is ducked. */
export class PoseFollowAlongBgm {
  #duckEpoch = 0;

  duck = () => ++this.#duckEpoch;
}

type Opening = Pick<OpenVideoOptions, 'life'>;

/** One open video. Its owner calls `release`. What is read here inside a view or an effect is followed there. */
export class PoseVideoSession {
  #isReleased = false;
  #wantsPlaying = false;
  #isDucked = false;
  #duckEpoch = 0;
  #resumedAt = -Infinity;
  #resumedFromMs = 0;
  #isInCall = false;
  /** Called when people put their own music on again after the video has silenced it. */
  onOutplayed = () => {};

  constructor(
    readonly player: VideoPlayer,
    private readonly clock: Clock,
  ) {}

  /** Whether the owner asked it to play, even if the phone has interrupted it since. */
  get wantsPlaying() {
    return this.#wantsPlaying;
  }

  get isReady() {
    return !this.#isReleased && !this.player.hasFailed;
  }

  get isPlaying() {
    return this.player.isPlaying;
  }

  get positionMs() {
    return Math.trunc(this.player.positionMs);
  }

  get durationMs() {
    return Math.trunc(this.player.durationMs) || undefined;
  }

  get isCompleted() {
    const { positionMs, durationMs } = this;
    if (durationMs === undefined) return false;
    if (this.player.hasEnded) return true;
    if (this.isPlaying) return false;
    return positionMs + completionTailMs >= durationMs && positionMs >= Math.floor(durationMs * completedShare);
  }

  get size() {
    const { width, height } = this.player;
    return { width, height };
  }

  get aspectRatio() {
    const { width, height } = this.size;
    return width > 0 && height > 0 ? width / height : defaultAspectRatio;
  }

  async play() {
    this.#wantsPlaying = true;
    await this.player.play();
  }

  pause() {
    this.#wantsPlaying = false;
    this.player.pause();
  }

  seekTo(positionMs: number) {
    return this.player.seekTo(positionMs);
  }

  release() {
    if (this.#isReleased) return;
    this.#isReleased = true;
    this.player.dispose();
  }

  /** Makes room for the coach's voice. Each line that is spoken brings a new epoch. */
  duck(epoch: number) {
    this.#isDucked = true;
    this.#duckEpoch = epoch;
    this.player.volume = duckedVolume;
    logDebug('PoseVideo', `duck epoch=${epoch}`);
  }

  /** The end of an earlier line doesn't make the video loud under a later one, unless forced. */
  unduck(epoch?: number, isForced = false) {
    if (!isForced && (!this.#isDucked || (epoch !== undefined && epoch !== this.#duckEpoch))) return;
    this.#isDucked = false;
    this.player.volume = normalVolume;
    logDebug('PoseVideo', `unduck epoch=${epoch} force=${isForced}`);
  }

  /**
   * Goes on after a call or another app's sound has stopped the video. As long as the phone rings or is in a call, the
   * browser stops it again at once, and doesn't tell when that is over.
   */
  resumeIfInterrupted() {
    if (!this.isReady || !this.#wantsPlaying || this.isPlaying || this.isCompleted) return;
    if (isRecent(this.clock, this.#resumedAt, resumeGapMs)) return;
    const wasHeard = this.positionMs - this.#resumedFromMs > heardMs;
    const isSoonAfter = isRecent(this.clock, this.#resumedAt, insistsWithinMs);
    if (wasHeard && isSoonAfter && !this.#isInCall && !this.#isDucked) return this.onOutplayed();
    this.#isInCall = !wasHeard && isSoonAfter; // It was in vain. Who is called again soon after doesn't want to hear music.
    this.#resumedAt = this.clock.now();
    this.#resumedFromMs = this.positionMs;
    logDebug('PoseVideo', 'resume after audio focus jitter');
    this.play().catch(logFault);
    this.clock.after(resumeEveryMs, () => this.resumeIfInterrupted());
  }
}

/** Opens the app's own videos. `life` gives up an opening that is under way. */
export class PoseVideos {
  constructor(
    private readonly openPlayer: OpenVideoPlayer,
    private readonly clock: Clock,
  ) {}

  /** Takes a path in `Files`. */
  openLocal(path: string, { isLooping = false, isSilent, life }: Partial<OpenVideoOptions> = {}) {
    return this.#open({ path }, { volume: normalVolume, isLooping, isSilent, life });
  }

  async openUrl(url: string, { isAutoPlay = false, life }: Opening & { isAutoPlay?: boolean } = {}) {
    const session = await this.#open(playable(url), { volume: normalVolume, isLooping: true, life });
    if (isAutoPlay) session.play().catch(logFault); // A browser that waits for a touch first is no reason to fail.
    return session;
  }

  async #open(source: VideoSource, options: OpenVideoOptions) {
    const player = await this.openPlayer(source, options);
    logDebug('PoseVideo', 'ready', source);
    return new PoseVideoSession(player, this.clock);
  }
}

function playable(url: string): VideoSource {
  const address = url.trim();
  if (/^https?:\/\//.test(address)) return { address };
  const path = address.replace(/^(file:\/\/)?\/*/, '');
  if (!path || path.includes('://')) throw new Error(`unsupported video address: ${url}`);
  return { path };
}
