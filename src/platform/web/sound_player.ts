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
    if (speaker.state !== 'running') await speaker.resume();

    const playing = new AudioBufferSourceNode(speaker, { buffer: this.#sound });
    playing.connect(new GainNode(speaker, { gain: this.volume })).connect(speaker.destination);
    this.#playing = playing;
    this.#finished = new Promise((resolve) => {
      playing.onended = () => resolve(playing === this.#playing);
    });
    playing.start();
  }

  finished() {
    return this.#finished;
  }

  stop() {
    const playing = this.#playing;
    this.#playing = undefined;
    playing?.stop();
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
