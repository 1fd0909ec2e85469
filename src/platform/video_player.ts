/** Plays one video. What is read here inside a view or an effect is followed there. */
export interface VideoPlayer {
  /** The picture. It stands in one place at a time and may change places while it plays. */
  readonly element: HTMLVideoElement;
  readonly isPlaying: boolean;
  /** It should play, but waits for more of the video. */
  readonly isBuffering: boolean;
  /** More of it is on its way: on a slow connection, whatever else is fetched meanwhile lets it stand still. */
  readonly isLoading: boolean;
  /** It can't be played any further, for example because its file is gone. */
  readonly hasFailed: boolean;
  readonly hasEnded: boolean;
  /** Exact at every moment; followed about four times a second. */
  readonly positionMs: number;
  /** Up to where it can play on without waiting. */
  readonly bufferedMs: number;
  /** 0 while unknown. */
  readonly durationMs: number;
  readonly width: number;
  readonly height: number;
  /** From 0 to 1. */
  volume: number;
  /** Rejects only when the video can't be played or the browser waits for a touch, not because of a `pause` meanwhile. */
  play(): Promise<void>;
  pause(): void;
  /** Resolves once the picture of that moment is there, or when it never will be. */
  seekTo(positionMs: number): Promise<void>;
  dispose(): void;
}

export interface OpenVideoOptions {
  volume: number;
  isLooping: boolean;
  /** From its first moment. A video that was heard once keeps other apps from being heard, even when it is muted. */
  isSilent?: boolean | undefined;
  /** Its end gives up the opening; afterwards it means nothing. */
  life?: AbortSignal | undefined;
}

/** A path in `Files` or a web address. */
export type VideoSource = { path: string } | { address: string };

/** Resolves once size and length are known. Rejects when the video can't be opened, and leaves nothing behind. */
export type OpenVideoPlayer = (source: VideoSource, options: OpenVideoOptions) => Promise<VideoPlayer>;
