import { signal } from '@preact/signals';
import type { AudioPlayer } from '../audio_player';

/** Plays in silence until a test calls `end`. Serves as a `SoundPlayer`, too. */
export class FakeAudioPlayer implements AudioPlayer {
  /** Everything that was heard, in order. */
  readonly played: (string | Blob)[] = [];
  /** What can't be loaded. Playing it tries again. */
  readonly broken = new Set<string | Blob>();
  readonly isPlaying = signal(false);
  isInterrupted = false;
  durationMs: number | undefined = 1000;
  volume = 1;
  isLooping = false;
  isDisposed = false;
  #source?: string | Blob;
  #finish: (atItsEnd: boolean) => void = () => {};
  #finished = Promise.resolve(false);

  async load(source: string | Blob) {
    this.stop();
    this.#source = source;
    if (this.broken.has(source)) throw new Error('unplayable sound');
  }

  async play() {
    this.stop();
    if (!this.#source || this.broken.has(this.#source)) throw new Error('unplayable sound');
    this.played.push(this.#source);
    this.isInterrupted = false;
    this.#finished = new Promise((resolve) => (this.#finish = resolve));
    this.isPlaying.value = true;
  }

  finished() {
    return this.#finished;
  }

  /** The sound comes to its end. */
  end() {
    this.isPlaying.value = false;
    this.#finish(true);
  }

  pause() {
    this.isPlaying.value = false;
    this.#finish(false);
  }

  /** Another app is heard instead. */
  interrupt() {
    this.isInterrupted = this.isPlaying.value;
    this.pause();
  }

  stop() {
    this.pause();
  }

  dispose() {
    this.stop();
    this.#source = undefined;
    this.isDisposed = true;
  }
}
