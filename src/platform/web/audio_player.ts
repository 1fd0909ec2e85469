import { signal } from '@preact/signals';
import type { AudioPlayer } from '../audio_player';

export class WebAudioPlayer implements AudioPlayer {
  readonly isPlaying = signal(false);
  isInterrupted = false;
  #element = new Audio();

  get durationMs() {
    const { duration } = this.#element;
    return Number.isFinite(duration) ? duration * 1000 : undefined;
  }

  get volume() {
    return this.#element.volume;
  }

  set volume(volume) {
    this.#element.volume = volume;
  }

  get isLooping() {
    return this.#element.loop;
  }

  set isLooping(isLooping) {
    this.#element.loop = isLooping;
  }

  /** Every sound gets an element of its own, so that late events of the one before it can't be mistaken for its own. */
  load(source: string | Blob) {
    const { volume, loop } = this.#element;
    this.dispose();

    const element = Object.assign(new Audio(), { volume, loop, preload: 'auto' });
    this.#element = element;
    for (const type of ['play', 'pause', 'error']) {
      element.addEventListener(type, () => {
        if (element !== this.#element) return;
        // Our own pause is known before the browser tells of it.
        this.isInterrupted = type === 'pause' && this.isPlaying.value && !element.ended;
        // One whose connection broke doesn't call itself paused.
        this.isPlaying.value = !element.paused && !element.error;
      });
    }
    element.src = typeof source === 'string' ? source : URL.createObjectURL(source);
    return new Promise<void>((resolve, reject) => {
      element.addEventListener('canplay', () => resolve(), { once: true });
      element.addEventListener('emptied', () => resolve(), { once: true }); // Another sound took its place.
      element.addEventListener('error', () => reject(whyBroken(element)));
    });
  }

  async play() {
    const element = this.#element;
    if (element.error) {
      const { currentTime } = element;
      element.load(); // Goes on where the connection broke.
      element.currentTime = currentTime;
    }
    // If the connection breaks once more before anything is heard, the browser never answers.
    const isOver = new AbortController();
    const isBroken = new Promise<never>((_, reject) => {
      element.addEventListener('error', () => reject(whyBroken(element)), { signal: isOver.signal });
    });
    try {
      await Promise.race([element.play(), isBroken]);
    } finally {
      isOver.abort();
    }
  }

  finished() {
    const element = this.#element;
    if (element.paused) return Promise.resolve(element.ended);
    // The browser reports the end as a pause, too. A replaced sound is emptied before it can tell of its pause.
    return new Promise<boolean>((resolve) => {
      for (const type of ['pause', 'emptied', 'error']) element.addEventListener(type, () => resolve(element.ended));
    });
  }

  pause() {
    this.#element.pause();
    this.isPlaying.value = false; // At once: when the browser tells of it, the sound may have begun anew.
  }

  stop() {
    this.pause();
    this.#element.currentTime = 0;
  }

  dispose() {
    const element = this.#element;
    this.pause();
    if (!element.src) return;
    URL.revokeObjectURL(element.src);
    element.removeAttribute('src');
    element.load(); // Lets go of the decoder: a page may only hold a few dozen.
  }
}

const whyBroken = ({ error }: HTMLAudioElement) => new Error(error?.message || 'unplayable sound');
