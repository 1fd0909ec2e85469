import { type Clock, isRecent } from '../platform/clock';
import { type Files, isStorageFull } from '../platform/files';
import { logDebug } from '../platform/log';

/** The files of the voice, by the name under which they are served and kept. The engine reads all of them. */
export type VoiceFiles = Record<string, File>;

const mebibyte = 2 ** 20;

/** Files that are shorter were cut off on their way. */
const minimumBytes: Record<string, number> = {
  'model-steps-3.onnx': 50 * mebibyte,
  'vocos-16khz-univ.onnx': 40 * mebibyte,
  'lexicon.txt': 100 * 1024,
  'tokens.txt': 100,
  'phone-zh.fst': 1024,
  'date-zh.fst': 1024,
  'number-zh.fst': 1024,
  // For the English words between the Chinese ones. The other languages of that folder are never opened.
  'espeak-ng-data/phontab': 1,
  'espeak-ng-data/phonindex': 1,
  'espeak-ng-data/phondata': 1,
  'espeak-ng-data/intonations': 1,
  'espeak-ng-data/en_dict': 1,
  'espeak-ng-data/lang/gmw/en-US': 1,
};
const names = Object.keys(minimumBytes);

const served = 'assets/tts/matcha-icefall-zh-en/';
const folder = 'tts/matcha-icefall-zh-en/';
/** Holds when the phone was found to be full. */
const fullMark = `${folder}full`;
const retryFullMs = 7 * 86_400_000;

/** Where the voice comes from. A made-up one for tests is far smaller than a real one. */
export interface VoiceSource {
  fetch(address: string): Promise<Response>;
  minimumBytes(name: string): number;
}

export const realVoice: VoiceSource = {
  fetch: (address) => fetch(address),
  minimumBytes: (name) => minimumBytes[name]!,
};
/** For a build without the engine: an earlier release may have left its voice on the server. */
export const noVoice: VoiceSource = { ...realVoice, fetch: async () => new Response(null, { status: 404 }) };

/** Copies the voice from the server to the phone, once. */
export class MatchaTtsAssetLoader {
  constructor(
    private readonly files: Files,
    private readonly clock: Clock,
    private readonly source: VoiceSource,
  ) {}

  /** The voice as it lies on the phone; undefined while a file is missing. */
  async stored(): Promise<VoiceFiles | undefined> {
    const files = await Promise.all(names.map((name) => this.#stored(name)));
    if (files.includes(undefined)) return undefined;
    return Object.fromEntries(names.map((name, index) => [name, files[index]!]));
  }

  /** Fetches what is missing. Undefined when the server has no voice to offer, or the phone no room for it. */
  async ensureReady(): Promise<VoiceFiles | undefined> {
    const missing: string[] = [];
    for (const name of names) if (!(await this.#stored(name))) missing.push(name);
    if (missing.length > 0 && !(await this.#hasRoomFor(missing))) return undefined;

    for (const name of missing) {
      if (await this.#copy(name)) continue;
      if (name === names[0]) return undefined;
      throw new Error(`Matcha TTS 资源缺失: ${served}${name}`);
    }
    return this.stored();
  }

  /** Browsers often tell of more room than there is. Whoever learnt that isn't to pay for the same download each day. */
  async #hasRoomFor(missing: readonly string[]) {
    const fullAt = await (await this.files.read(fullMark))?.text();
    if (fullAt && isRecent(this.clock, Number(fullAt), retryFullMs)) return false;
    const bytes = missing.reduce((sum, name) => sum + this.source.minimumBytes(name), 0);
    return ((await this.files.freeBytes()) ?? Infinity) > bytes;
  }

  async #stored(name: string) {
    const file = await this.files.read(folder + name);
    if (file && file.size >= this.source.minimumBytes(name)) return file;
    if (file) logDebug('MatchaTTS', `incomplete ${name} (${file.size} bytes), re-copy`);
    return undefined;
  }

  /** False when the server doesn't have the file. */
  async #copy(name: string): Promise<boolean> {
    const response = await this.source.fetch(served + name);
    // Some servers answer every unknown address with their start page.
    if (!response.ok || response.headers.get('content-type')?.startsWith('text/html')) return false;

    const temporary = `${folder}${name}.part`;
    try {
      await this.files.write(temporary, response.body!);

      const size = (await this.files.read(temporary))?.size ?? 0;
      const announced = response.headers.get('content-length');
      const wasPacked = response.headers.has('content-encoding'); // Then the length is that of the packed file.
      if (announced && !wasPacked && size !== Number(announced)) throw new Error(`${size} of ${announced} bytes`);
      const minimum = this.source.minimumBytes(name);
      if (size < minimum) throw new Error(`too small (${size} < ${minimum})`);

      await this.files.rename(temporary, folder + name);
      return true;
    } catch (cause) {
      await this.files.remove(temporary);
      if (isStorageFull(cause)) await this.files.write(fullMark, new Blob([String(this.clock.now())]));
      throw new Error(`Matcha TTS: copying ${name} failed`, { cause });
    }
  }
}
