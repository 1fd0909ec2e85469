import { signal } from '@preact/signals';
import * as z from 'zod/mini';
import { locale, translate, translateText, translateWithParams, type MessageKey } from '../l10n/translate';
import type { SoundPlayer } from '../platform/audio_player';
import { type Clock, within } from '../platform/clock';
import { logDebug } from '../platform/log';
import { Newest } from '../platform/newest';
import type { StorageService } from '../platform/storage_service';
import type { SystemVoice } from '../platform/system_voice';
import { showToast } from '../ui/toast';

/** Nothing, everything, or only what is spoken */
type SoundState = 1 | 2 | 3;

const names: Record<SoundState, MessageKey> = {
  1: 'soundEffectOff',
  2: 'soundEffectOn',
  3: 'countingSoundEffect',
};

/** Recorded under these names; where there is no recording, they are what the phone's own voice says. */
const praise = [
  '优秀',
  '你真棒',
  '保持住',
  '加把劲',
  '加油',
  '加油哦',
  '厉害了',
  '坚持住',
  '太棒了',
  '很好',
  '很棒',
  '真棒',
  '继续加油',
  '继续努力',
  '非常棒',
];

const praiseAfterMs = 1500;
const highestCount = 10_000;
/** A number that comes later than this is no longer true. */
const patienceMs = 400;

/** Calls out how far one has come, and lets each repetition be heard. */
export class SoundStore {
  readonly soundState = signal<SoundState>(2);
  readonly #lines = new Newest();
  readonly #missing = new Set<string>();
  #effect?: Promise<void>;
  /** The newest count that waits to be called out, and the one heard before all that wait */
  #reached?: { count: number; from: number };

  constructor(
    private readonly storage: Pick<StorageService, 'get' | 'save'>,
    /** Two players, or the effect would cut off every number. */
    private readonly players: { voice: SoundPlayer; effect: SoundPlayer },
    private readonly systemVoice: SystemVoice,
    private readonly clock: Clock,
    private readonly random: () => number = Math.random,
  ) {
    this.restore();
  }

  /** What the person chose. After a logout that is gone. */
  restore = () => {
    this.soundState.value = this.storage.get('SOUND_STATE', z.literal([1, 2, 3])) ?? 2;
  };

  next = () => {
    const state = ((this.soundState.peek() % 3) + 1) as SoundState;
    this.soundState.value = state;
    void this.storage.save('SOUND_STATE', state);
    showToast(translate(names[state]));
  };

  /**
   * `before` is the count heard last, if there was one: a number that was passed since then is called out, too. A page that
   * was in the background hears hundreds of counts at once, of which only the last is still true.
   */
  playCountByExerciseNum(count: number, before = 0) {
    if (count <= 0) return;
    if (!this.#reached) this.clock.after(0, this.#callOut);
    this.#reached = { count, from: Math.min(this.#reached?.from ?? Infinity, before || Infinity) };
  }

  /** A recorded line, such as "group_3.mp3" */
  playVoiceAudio(file: string) {
    return this.#say(`voice/${file}`, textOf(file));
  }

  #callOut = () => {
    const { count, from } = this.#reached!;
    this.#reached = undefined;
    const step = count < 100 ? 10 : count < 1000 ? 50 : 100;
    const reached = count - (count % step);
    const isNew = reached > (from < count ? from : count - 1);
    if (isNew && reached <= highestCount) {
      void this.#say(`count/${reached}.mp3`, String(reached));
      if (reached % 100 === 0) this.clock.after(praiseAfterMs, () => this.playVoiceAudio(`${this.#anyPraise()}.mp3`));
    }
    void this.#playSoundEffect();
  };

  /** The newest line ends the one before it. */
  async #say(file: string, text: string) {
    if (this.soundState.peek() === 1) return;
    const turn = this.#lines.begin();
    const { voice } = this.players;
    voice.stop();
    try {
      const isRecorded = !this.#missing.has(file) && (await within(this.clock, patienceMs, this.#load(file), turn));
      if (turn.aborted) return;
      if (isRecorded) return await voice.play();
      const language = locale.peek() === 'en' ? 'en' : 'zh';
      if (this.systemVoice.canSpeak(language)) {
        await this.systemVoice.speak(text, { language, volume: 1, speed: 1 }, turn);
      }
    } catch (error) {
      logDebug('SoundStore', 'Error playing audio:', error);
    }
  }

  async #load(file: string) {
    try {
      await this.players.voice.load(`/assets/audio/${file}`);
      return true;
    } catch {
      this.#missing.add(file); // It isn't asked for again in this run.
      return false;
    }
  }

  async #playSoundEffect() {
    if (this.soundState.peek() !== 2) return;
    const { effect } = this.players;
    try {
      await (this.#effect ??= effect.load('/assets/audio/effect/sound_effect.mp3'));
      await effect.play();
    } catch (error) {
      logDebug('SoundStore', 'Error playing audio:', error);
    }
  }

  #anyPraise() {
    return praise[Math.floor(this.random() * praise.length)]!;
  }
}

function textOf(file: string) {
  const name = file.replace(/\.\w+$/, '');
  const [, group] = /^group_(\d+)$/.exec(name) ?? [];
  return group ? translateWithParams('groupNumber', { group }) : translateText(name);
}
