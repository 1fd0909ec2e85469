import { signal } from '@preact/signals';
import type { OpenVideoPlayer, VideoPlayer, VideoSource } from '../video_player';
import { webFiles } from './files';

/** By path: stills of a video are taken from the element that shows it, when it is near the moment. */
export const shownVideos = new Map<string, HTMLVideoElement>();

export const openWebVideoPlayer: OpenVideoPlayer = async (source, { volume, isLooping, isSilent = false, life }) => {
  const address = 'path' in source ? await addressOf(source.path) : source.address;
  const player = new WebVideoPlayer(source, address);
  player.volume = volume;
  player.element.loop = isLooping;
  player.element.muted = isSilent;
  try {
    await player.opened(life);
    return player;
  } catch (error) {
    player.dispose();
    throw error;
  }
};

export async function addressOf(path: string) {
  const file = await webFiles.read(path);
  if (!file) throw new Error(`video file not found: ${path}`);
  return URL.createObjectURL(file);
}

/** Whatever changes what can be read from an element, but for its size. */
const changes = [
  ...['play', 'playing', 'pause', 'waiting', 'ended', 'error'],
  ...['timeupdate', 'seeked', 'progress', 'suspend', 'durationchange'],
];

class WebVideoPlayer implements VideoPlayer {
  readonly element = document.createElement('video');
  readonly #changes = signal(0);
  /** By itself: who lays out the picture needn't do so several times a second. */
  readonly #resizes = signal(0);

  constructor(
    private readonly source: VideoSource,
    address: string,
  ) {
    for (const type of changes) this.element.addEventListener(type, () => this.#changes.value++);
    this.element.addEventListener('resize', () => this.#resizes.value++);
    this.element.playsInline = true; // Else some phones play it full screen.
    this.element.preload = 'auto';
    this.element.src = address;
    if ('path' in source) shownVideos.set(source.path, this.element);
  }

  async opened(life?: AbortSignal) {
    life?.throwIfAborted();
    const giveUp = () => this.dispose();
    life?.addEventListener('abort', giveUp);
    const type = await nextOf(this.element, ['loadedmetadata', 'error', 'emptied']);
    life?.removeEventListener('abort', giveUp);
    life?.throwIfAborted();
    if (type !== 'loadedmetadata') throw this.#unplayable();
  }

  get isPlaying() {
    return !this.#now.paused && !this.#now.ended;
  }

  get isBuffering() {
    return this.isPlaying && this.#now.readyState < HTMLMediaElement.HAVE_FUTURE_DATA;
  }

  get isLoading() {
    return this.#now.networkState === HTMLMediaElement.NETWORK_LOADING;
  }

  get hasFailed() {
    return this.#now.error !== null;
  }

  get hasEnded() {
    return this.#now.ended;
  }

  get positionMs() {
    return this.#now.currentTime * 1000;
  }

  get bufferedMs() {
    const { buffered, currentTime } = this.#now;
    for (let range = 0; range < buffered.length; range++) {
      if (buffered.start(range) <= currentTime && currentTime <= buffered.end(range)) return buffered.end(range) * 1000;
    }
    return currentTime * 1000;
  }

  get durationMs() {
    const { duration } = this.#now;
    return Number.isFinite(duration) ? duration * 1000 : 0;
  }

  get width() {
    void this.#resizes.value;
    return this.element.videoWidth;
  }

  get height() {
    void this.#resizes.value;
    return this.element.videoHeight;
  }

  get volume() {
    return this.#now.volume;
  }

  set volume(volume) {
    this.element.volume = volume;
  }

  async play() {
    if (this.element.error) throw this.#unplayable();
    if (!this.#answers) return;
    try {
      await this.element.play();
    } catch (error) {
      if (!(error instanceof DOMException && error.name === 'AbortError')) throw error;
    }
  }

  pause() {
    this.element.pause();
  }

  async seekTo(positionMs: number) {
    if (!this.#answers) return;
    const arrived = nextOf(this.element, ['seeked', 'error', 'emptied']);
    this.element.currentTime = positionMs / 1000;
    await arrived;
  }

  dispose() {
    if ('path' in this.source && shownVideos.get(this.source.path) === this.element) {
      shownVideos.delete(this.source.path);
    }
    URL.revokeObjectURL(this.element.src);
    this.element.pause();
    this.element.removeAttribute('src');
    this.element.load(); // Lets go of the decoder at once, not when the element is collected.
    this.element.remove();
  }

  /** Once disposed of or broken, an element leaves its callers waiting for ever. */
  get #answers() {
    return this.element.src !== '' && this.element.error === null;
  }

  #unplayable() {
    return new Error(`unplayable video: ${this.element.error?.message}`);
  }

  /** The element, followed by whoever reads it. */
  get #now() {
    void this.#changes.value;
    return this.element;
  }
}

function nextOf(element: HTMLVideoElement, types: string[]) {
  return new Promise<string>((resolve) => {
    const over = new AbortController();
    const arrive = ({ type }: Event) => {
      over.abort();
      resolve(type);
    };
    for (const type of types) element.addEventListener(type, arrive, { signal: over.signal });
  });
}
