import { signal } from '@preact/signals';
import type { OpenVideoOptions, OpenVideoPlayer, VideoPlayer, VideoSource } from '../video_player';

/** Opens players that stand still until a test moves them. */
export class FakeVideoPlayers {
  readonly opened: FakeVideoPlayer[] = [];

  readonly open: OpenVideoPlayer = async (source, options) => {
    const player = new FakeVideoPlayer(source, options);
    this.opened.push(player);
    return player;
  };
}

export class FakeVideoPlayer implements VideoPlayer {
  readonly element = {} as HTMLVideoElement;
  readonly #state = signal({
    isPlaying: false,
    isBuffering: false,
    isLoading: false,
    hasFailed: false,
    hasEnded: false,
    positionMs: 0,
    bufferedMs: 60_000,
    durationMs: 60_000,
    width: 640,
    height: 360,
  });
  volume: number;
  isDisposed = false;

  constructor(
    readonly source: VideoSource,
    readonly options: OpenVideoOptions,
  ) {
    this.volume = options.volume;
  }

  /** Something happens to the video: it moves on, ends, breaks or is interrupted. */
  change(state: Partial<typeof this.state>) {
    this.#state.value = { ...this.#state.value, ...state };
  }

  get state() {
    return this.#state.value;
  }

  get isPlaying() {
    return this.state.isPlaying;
  }

  get isBuffering() {
    return this.state.isBuffering;
  }

  get isLoading() {
    return this.state.isLoading;
  }

  get hasFailed() {
    return this.state.hasFailed;
  }

  get hasEnded() {
    return this.state.hasEnded;
  }

  get positionMs() {
    return this.state.positionMs;
  }

  get bufferedMs() {
    return this.state.bufferedMs;
  }

  get durationMs() {
    return this.state.durationMs;
  }

  get width() {
    return this.state.width;
  }

  get height() {
    return this.state.height;
  }

  async play() {
    this.change({ isPlaying: true });
  }

  pause() {
    this.change({ isPlaying: false });
  }

  async seekTo(positionMs: number) {
    this.change({ positionMs });
  }

  dispose() {
    this.pause();
    this.isDisposed = true;
  }
}
