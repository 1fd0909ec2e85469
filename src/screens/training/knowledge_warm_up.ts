import { signal, type ReadonlySignal } from '@preact/signals';
import { type Clock, wait } from '../../platform/clock';
import { guarded, logDebug } from '../../platform/log';
import { Newest } from '../../platform/newest';
import type { CoachingSpeechService } from '../../speech/coaching_speech_service';
import type { CourseKbCoach } from '../../speech/course_kb_coach';
import type { TtsAudioCache, TtsWarmupProgress } from '../../speech/tts_audio_cache';
import { type Phase, showsHud } from './phase';

/** Whoever only looks in is gone by then. */
const idleMs = 4000;

/** Makes the sound of a lesson's lines before they are due. */
export class KnowledgeWarmUp {
  /** Of the lines that a start waits for. */
  readonly progress = signal<TtsWarmupProgress | undefined>(undefined);
  readonly #idle = new Newest();
  readonly #life = new AbortController();
  readonly #endWatch: () => void;

  constructor(
    private readonly speech: CoachingSpeechService,
    private readonly cache: TtsAudioCache,
    private readonly phase: ReadonlySignal<Phase>,
    private readonly clock: Clock,
  ) {
    this.#endWatch = phase.subscribe((now) => {
      if (showsHud(now)) this.#idle.cancel();
    });
  }

  /** While nobody has started yet. */
  async whileIdle(coach: CourseKbCoach) {
    const turn = this.#idle.begin();
    await wait(this.clock, idleMs, turn);
    if (turn.aborted || showsHud(this.phase.peek())) return;
    await guarded('PoseComparison', () => this.speech.initialize());
    await this.#make('idle', coach, coach.sessionSpeakTexts(), turn, { priorityTexts: coach.priorityWarmTexts() });
  }

  /** Resolves when the first lines are there; the others follow during the training. */
  async beforeStart(coach: CourseKbCoach, run: AbortSignal) {
    const texts = coach.sessionSpeakTexts();
    const { intro } = coach.knowledgeBase;
    const heardFirst = [...(intro.speak && intro.text ? [intro.text] : []), ...coach.priorityWarmTexts()];
    const critical = heardFirst.length ? heardFirst : texts.slice(0, 1);
    const show = (progress?: TtsWarmupProgress) => (this.progress.value = progress);
    run.addEventListener('abort', () => show());
    await this.#make('critical', coach, critical, run, { onProgress: (progress) => run.aborted || show(progress) });
    if (run.aborted) return;
    show();
    void this.#make('deferred', coach, texts, run);
  }

  /** The tips of the segment that begins there. */
  async forSegment(coach: CourseKbCoach, startMs: number) {
    for (const { tip, done } of coach.planFor(startMs)) {
      if (this.#life.signal.aborted) return;
      if (done || coach.wavPath(tip.text)) continue;
      const path = await guarded('PoseComparison', () => this.speech.prepareUtteranceCached(tip.text));
      if (path) coach.attachCachedPaths(new Map([[tip.text, path]]));
    }
  }

  onClose() {
    this.#life.abort();
    this.#idle.cancel();
    this.#endWatch();
  }

  async #make(
    pass: string,
    coach: CourseKbCoach,
    texts: string[],
    life: AbortSignal,
    more: { priorityTexts?: string[]; onProgress?: (progress: TtsWarmupProgress) => void } = {},
  ) {
    if (life.aborted) return;
    const since = this.clock.now();
    const options = { synthesize: this.speech.prepareUtterance, life, ...more };
    const made = await guarded('PoseComparison', () => this.cache.ensureAll(texts, options));
    if (!made || life.aborted) return;
    const { paths, hits, misses, failed } = made;
    coach.attachCachedPaths(paths);
    const elapsedMs = this.clock.now() - since;
    logDebug('PoseComparison', `KB TTS ${pass} warm ${elapsedMs}ms hits=${hits} misses=${misses} failed=${failed}`);
  }
}
