import type { SoundPlayer } from '../platform/audio_player';
import type { AudioSession } from '../platform/audio_session';
import { type Clock, within } from '../platform/clock';
import type { Files } from '../platform/files';
import { guarded, logDebug, logError } from '../platform/log';
import type { SystemVoice } from '../platform/system_voice';
import type { CoachingSpeechBackend, SpeechListener, SpeechOutcome } from './coaching_speech_backend';
import type { MatchaTtsAssetLoader } from './matcha_tts_asset_loader';
import type { MatchaTtsIsolateEngine } from './matcha_tts_isolate_engine';
import { looksEnglish, normalize } from './matcha_tts_text';
import { ttsCacheConfig } from './tts_audio_cache';

interface Needs {
  assets: MatchaTtsAssetLoader;
  engine: MatchaTtsIsolateEngine;
  systemVoice: SystemVoice;
  player: SoundPlayer;
  session: AudioSession;
  files: Files;
  clock: Clock;
}

/** Makes a line ready, which may take seconds. Undefined when that failed. */
type Prepare = (life: AbortSignal) => Promise<Play | undefined>;
/** Resolves when the line is over or `life` has ended. */
type Play = (life: AbortSignal) => Promise<void>;

const speed = ttsCacheConfig.speechSpeed;
const volume = 0.8;
const longestLineMs = 90_000;
const unknownLineMs = 45_000;
/** Loudspeakers that sleep need a moment. */
const beginMs = 3_000;
/** Players report their end late, and later still on a busy phone. Nobody's last word is to be cut off for that. */
const graceMs = 500;

/** The coach's voice. There is one for the whole app. */
export class SherpaMatchaTtsService implements CoachingSpeechBackend {
  #starting?: Promise<boolean>;
  /** Lines don't try again what has failed: each of them would wait for that. */
  #hasFailed = false;
  /** Those that wait, are being made or are heard, the oldest first. */
  readonly #lines = new Set<AbortController>();

  constructor(private readonly needs: Needs) {}

  get isReady() {
    return this.needs.engine.ready;
  }

  async ensureReady(): Promise<boolean> {
    const isReady = this.install();
    return (await this.needs.assets.stored()) ? isReady : this.isReady;
  }

  /** Starts the engine. The first time this takes minutes, for the voice has to be downloaded. */
  install(): Promise<boolean> {
    this.#starting ??= this.#start().then((isReady) => {
      this.#starting = undefined;
      this.#hasFailed = !isReady;
      return isReady;
    });
    return this.#starting;
  }

  speak(text: string, listener: SpeechListener = {}): Promise<SpeechOutcome> {
    const line = text.trim();
    return this.#perform(listener, async () => {
      if (!line) return undefined;
      return (await this.#canSynthesize()) ? (life) => this.#synthesized(line, life) : this.#inSystemVoice(line);
    });
  }

  /** Doesn't need the engine. */
  speakFile(path: string, listener: SpeechListener = {}): Promise<SpeechOutcome> {
    return this.#perform(listener, async () => {
      const file = await this.needs.files.read(path);
      if (!file) logDebug('MatchaTTS', 'speakFile missing:', path);
      return file && (() => this.#fromFile(file));
    });
  }

  async synthesizeToFile(text: string): Promise<Blob | undefined> {
    const line = text.trim();
    if (!line || !(await this.#canSynthesize())) return undefined;
    return this.needs.engine.generateToWaveFile(line, speed);
  }

  /** Ends every line, also those that still wait. */
  stop() {
    for (const line of this.#lines) line.abort();
  }

  disposeEngine() {
    this.stop();
    this.needs.engine.dispose();
  }

  async #start(): Promise<boolean> {
    const { assets, engine } = this.needs;
    if (engine.ready) return true;
    try {
      const voice = await assets.ensureReady();
      if (voice) return await engine.ensureStarted(voice);
      logDebug('MatchaTTS', 'no voice installed');
    } catch (error) {
      logError('MatchaTTS', error);
    }
    return false;
  }

  async #canSynthesize() {
    return this.isReady || (!this.#hasFailed && this.ensureReady());
  }

  /** `find` tells how the line can be spoken, if at all; only then are the lines before it ended. */
  async #perform(listener: SpeechListener, find: () => Promise<Prepare | undefined>): Promise<SpeechOutcome> {
    const line = new AbortController();
    const life = listener.life ? AbortSignal.any([line.signal, listener.life]) : line.signal;

    const run = async (): Promise<SpeechOutcome> => {
      this.#lines.add(line);
      try {
        const prepare = await find();
        life.throwIfAborted();
        if (!prepare) return 'notPlayed';

        this.#endLinesBefore(line);
        const play = await prepare(life);
        life.throwIfAborted();
        if (!play) return 'notPlayed';

        await this.#play(play, life, listener);
        return 'played';
      } catch (error) {
        if (!life.aborted) logError('MatchaTTS', error);
        return 'notPlayed';
      } finally {
        this.#lines.delete(line);
      }
    };
    // A stopped line answers at once, even if the engine takes another minute to start.
    const stopped = new Promise<SpeechOutcome>((resolve) => {
      if (life.aborted) resolve('cutOff');
      life.addEventListener('abort', () => resolve('cutOff'));
    });
    try {
      return await Promise.race([stopped, run()]);
    } finally {
      line.abort(); // Until then the browser keeps whoever listens to `life`, and with them the whole training.
    }
  }

  #endLinesBefore(line: AbortController) {
    for (const other of this.#lines) {
      if (other === line) return;
      other.abort();
    }
  }

  async #play(play: Play, life: AbortSignal, listener: SpeechListener) {
    const { session } = this.needs;
    const { softForVideoMix = false } = listener;
    await session.ensurePlaybackOnSpeaker({ softForVideoMix });
    life.throwIfAborted();

    // A fault in somebody's callback is no reason to fall silent.
    const token = await guarded('MatchaTTS', () => listener.onPlaybackStart?.());
    try {
      life.throwIfAborted();
      await play(life);
    } finally {
      await guarded('MatchaTTS', () => listener.onSpeakComplete?.(token));
    }
    if (!life.aborted && !softForVideoMix) await session.release();
  }

  async #synthesized(line: string, life: AbortSignal) {
    const wave = await this.needs.engine.generateToWaveFile(line, speed);
    life.throwIfAborted(); // The player may be busy with a newer line by now.
    return wave && this.#fromFile(wave);
  }

  async #fromFile(file: Blob): Promise<Play> {
    const { player, clock } = this.needs;
    player.volume = volume;
    await player.load(file);
    return async (life) => {
      const stop = () => player.stop();
      life.addEventListener('abort', stop);
      try {
        await this.#begin(life);
        // Some players never report their end.
        const limitMs = player.durationMs === undefined ? unknownLineMs : player.durationMs + graceMs;
        const cancelLimit = clock.after(Math.min(limitMs, longestLineMs), stop);
        await player.finished();
        cancelLimit();
      } finally {
        life.removeEventListener('abort', stop);
      }
    };
  }

  /** Browsers that hold a sound back may never say so, and the line would count as being spoken for ever. */
  async #begin(life: AbortSignal) {
    const { player, clock } = this.needs;
    const start = player.play().then(() => true);
    const hasBegun = await within(clock, beginMs, start, life);
    life.throwIfAborted();
    if (hasBegun) return;
    player.stop();
    throw new Error('the sound never started');
  }

  #inSystemVoice(line: string): Prepare | undefined {
    const { systemVoice, clock } = this.needs;
    const language = looksEnglish(line) ? 'en' : 'zh';
    const text = normalize(line).replace(/([,.!?;。])(?=[a-z])/gi, '$1 '); // "going.Now" would be read as a web address.
    if (!text || !systemVoice.canSpeak(language)) return undefined;

    return async () => async (life) => {
      const limit = new AbortController();
      // Some phones never begin, and don't tell.
      const cancelLimit = clock.after(Math.min(beginMs + 350 * text.length, longestLineMs), () => limit.abort());
      await systemVoice.speak(text, { language, volume, speed }, AbortSignal.any([life, limit.signal]));
      cancelLimit();
    };
  }
}
