import { translate, type MessageKey } from '../l10n/translate';
import { logDebug } from '../platform/log';
import type { TtsAudioCache, WarmupOptions } from './tts_audio_cache';

const systemLines: MessageKey[] = [
  'preparingFollowAlongEngineSpeech',
  'coachingNoUserDetectedSpeech',
  'coachingNoValidMotionSpeech',
  'coachingResumeSpeech',
  'coachingAmplitudeDropSpeech',
];

/** The wordings of each line, which stand between "|". */
function expandSpeakLines(lines: string[]): string[] {
  const wordings = lines.flatMap((line) => line.split('|')).map((wording) => wording.trim());
  return [...new Set(wordings.filter(Boolean))];
}

/** What the coach may have to say in any lesson, in the current language. */
export const p0Texts = () => expandSpeakLines(systemLines.map(translate));

/** Those that are needed first: the engine is being prepared, nobody is in view, nobody moves. */
export const p0PriorityTexts = () => systemLines.slice(0, 3).map((key) => expandSpeakLines([translate(key)])[0]!);

/** Makes the sound of the system's lines before they are needed, once in a run. */
export class SystemCoachingTtsWarmup {
  #run?: Promise<void>;

  constructor(private readonly cache: TtsAudioCache) {}

  /** Once `life` has ended it, the next call goes on where it stopped. */
  async ensureP0(options: Pick<WarmupOptions, 'synthesize' | 'life'>): Promise<void> {
    const { life } = options;
    if (life?.aborted) return;
    if (!this.#run) {
      this.#run = this.#warmUp(options);
      life?.addEventListener('abort', () => (this.#run = undefined));
    }
    await this.#run;
  }

  async #warmUp(options: Pick<WarmupOptions, 'synthesize' | 'life'>) {
    const { hits, misses, failed } = await this.cache.ensureAll(p0Texts(), {
      ...options,
      priorityTexts: p0PriorityTexts(),
    });
    logDebug('SystemCoachingTts', `P0 warm hits=${hits} misses=${misses} failed=${failed}`);
  }
}
