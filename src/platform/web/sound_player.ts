import type { SoundPlayer } from '../audio_player';
import { Newest } from '../newest';

/** One for all players: browsers allow only a few. */
let context: AudioContext | undefined;
const output = () => (context ??= new AudioContext());
// Starting the phone's audio takes a moment that the first sound shouldn't have to wait for.
addEventListener('click', () => void output().resume(), { once: true, capture: true });

/** Keeps the sound decoded in memory: starting an `<audio>` takes longer than a counted jump. */
export class WebSoundPlayer implements SoundPlayer {
  volume = 1;
  #sound?: AudioBuffer;
  #playing?: AudioBufferSourceNode;
  #finished = Promise.resolve(false);
  #finish: (atItsEnd: boolean) => void = () => {};
  readonly #loads = new Newest();

  get durationMs() {
    return this.#sound && this.#sound.duration * 1000;
  }

  async load(source: string | Blob) {
    this.stop();
    const turn = this.#loads.begin();
    const content = typeof source === 'string' ? await fetchSound(source) : source;
    const sound = await output().decodeAudioData(await content.arrayBuffer());
    if (!turn.aborted) this.#sound = sound;
  }

  async play() {
    this.stop();
    // Without this, the browser would keep the sound back until the next touch.
    if (!navigator.userActivation.hasBeenActive) throw new Error('No sound before the first touch');
    const speaker = output();
    const playing = new AudioBufferSourceNode(speaker, { buffer: this.#sound });
    playing.connect(new GainNode(speaker, { gain: this.volume })).connect(speaker.destination);
    this.#playing = playing;
    this.#finished = new Promise((resolve) => (this.#finish = resolve));
    playing.onended = () => playing === this.#playing && this.#finish(true);
    playing.start();
    // Only now, so that a stop during this wait finds a sound to end.
    if (speaker.state === 'running') return;
    await speaker.suspend(); // Resumed in vain once, while there was no loudspeaker, it ignores all later tries without this.
    await speaker.resume();
  }

  finished() {
    return this.#finished;
  }

  stop() {
    this.#playing?.stop();
    this.#playing = undefined;
    this.#finish(false);
  }

  dispose() {
    this.stop();
    this.#loads.cancel();
    this.#sound = undefined;
  }
}

async function fetchSound(address: string) {
  const response = await fetch(address);
  if (!response.ok) throw new Error(`HTTP ${response.status} for ${address}`);
  return response;
}
