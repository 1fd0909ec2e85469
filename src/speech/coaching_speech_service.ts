import type { Clock } from '../platform/clock';
import { logDebug } from '../platform/log';
import { clamp } from '../platform/numbers';
import { showToast } from '../ui/toast';
import type { CoachingSpeechBackend, SpeechListener, SpeechOutcome } from './coaching_speech_backend';
import {
  priorityOf,
  shouldInterrupt,
  type CoachingSpeechKind,
  type CoachingSpeechRequest,
} from './coaching_speech_request';
import type { TtsAudioCache } from './tts_audio_cache';

/** What was said, so that the coach doesn't repeat itself. Replaced as a whole. */
interface Memory {
  lastSegmentAdviceText?: string;
  lastTrainingReportText?: string;
  /** When the last line of any kind began. */
  lastSpokenAt: number;
  /** When each of the latest texts began. */
  recentTexts: ReadonlyMap<string, number>;
}

const nothingSaid: Memory = { lastSpokenAt: -Infinity, recentTexts: new Map() };
const gapMs = 5_000;
const repeatMs = 10_000;
/** What the engine may need to start before it makes a line that somebody waits for. */
const patienceMs = 15_000;

/** The one way by which a training screen speaks. Each screen has its own, with its own callbacks. */
export class CoachingSpeechService {
  enabled = true;
  /** Called when a line begins to be heard. Its answer comes back in `onSpeakComplete`. */
  onPlaybackStart?: SpeechListener['onPlaybackStart'];
  /** Called when a line is over; without a token when everything was stopped. */
  onSpeakComplete?: (token?: number) => void | Promise<void>;

  #isPlaybackAllowed = true;
  #current?: { kind: CoachingSpeechKind; life: AbortController };
  #memory = nothingSaid;

  constructor(
    private readonly backend: CoachingSpeechBackend,
    private readonly cache: TtsAudioCache,
    private readonly clock: Clock,
  ) {}

  get isSpeaking() {
    return this.#current !== undefined;
  }

  get currentKind() {
    return this.#current?.kind;
  }

  /** Starts the engine ahead of the first line. No line needs to wait for this. */
  async initialize() {
    await this.backend.ensureReady();
  }

  /**
   * Resolves when the line is over: true when it was heard to its end. What is declined isn't said later either.
   * `limitMs` ends a line that is heard for longer, and one that takes far longer to be made.
   */
  async speak(request: CoachingSpeechRequest, limitMs?: number): Promise<boolean> {
    const { kind } = request;
    const text = request.text.trim();
    if (kind === 'realtimeHint' || !text) return false;
    const refusal = this.#refusal(request, text);
    if (refusal) {
      logDebug('CoachingSpeech', `speak skipped (${kind}) ${refusal}`);
      return false;
    }

    // From here to the first wait nothing may come between: two requests at once are judged one after the other.
    this.#current?.life.abort();
    const line = { kind, life: new AbortController() };
    this.#current = line;
    const before = this.#memory;
    const remembered = this.#remember(kind, text);

    const outcome = await this.#perform({ ...request, text }, line.life, limitMs);
    if (this.#current === line) this.#current = undefined;
    if (outcome === 'notPlayed') {
      if (this.#memory === remembered) this.#memory = before;
      if (kind === 'systemNotice') showToast(text); // All other lines stand on the training screen anyway.
    }
    return outcome === 'played';
  }

  /** The same for callers whose next step waits for the line, and must not wait for ever. */
  speakAwaitingCompletion(request: CoachingSpeechRequest): Promise<boolean> {
    const limitMs = 350 * request.text.trim().length + 800;
    return this.speak(request, clamp(limitMs, 3_000, 120_000));
  }

  /** Ends the line that is spoken or still waits. */
  stop({ notifyComplete = true } = {}) {
    this.#current?.life.abort();
    this.#current = undefined;
    if (notifyComplete) void this.onSpeakComplete?.();
  }

  /** Whether a knowledge-base line could begin now. */
  canAccept() {
    return !this.#current || priorityOf(this.#current.kind) < priorityOf('courseKbCue');
  }

  /** Only makes the sound. */
  prepareUtterance = (text: string) => this.backend.synthesizeToFile(text);

  /** Where the sound of the text lies from now on. */
  prepareUtteranceCached = (text: string) => this.cache.ensure(text, this.prepareUtterance);

  resetSession() {
    this.#memory = nothingSaid;
  }

  /** A line that is already being heard goes on. */
  suppressPlayback(reason: string) {
    this.#isPlaybackAllowed = false;
    logDebug('CoachingSpeech', `playback suppressed (${reason})`);
  }

  allowPlayback(reason: string) {
    this.#isPlaybackAllowed = true;
    logDebug('CoachingSpeech', `playback allowed (${reason})`);
  }

  async #perform(
    { text, kind, preparedAudioPath }: CoachingSpeechRequest,
    life: AbortController,
    limitMs: number | undefined,
  ): Promise<SpeechOutcome> {
    const limitTo = (milliseconds: number) => this.clock.after(milliseconds, () => life.abort());
    let cancelLimit = limitMs ? limitTo(patienceMs + limitMs) : () => {};
    const listener: SpeechListener = {
      life: life.signal,
      softForVideoMix: true,
      onPlaybackStart: () => {
        cancelLimit();
        if (limitMs) cancelLimit = limitTo(limitMs);
        return this.onPlaybackStart?.();
      },
      onSpeakComplete: (token) => this.onSpeakComplete?.(token),
    };

    const path = preparedAudioPath || (kind === 'systemNotice' && (await this.cache.lookup(text)));
    let outcome: SpeechOutcome = 'notPlayed';
    if (path && !life.signal.aborted) outcome = await this.backend.speakFile(path, listener);
    // Files may be gone by the time they are due: the person has cleared the storage, or newer lines took their room.
    if (outcome === 'notPlayed') outcome = life.signal.aborted ? 'cutOff' : await this.backend.speak(text, listener);
    cancelLimit();
    return outcome;
  }

  #refusal(request: CoachingSpeechRequest, text: string): string | undefined {
    if (!this.enabled) return 'disabled';
    if (!this.#isPlaybackAllowed) return 'playback suppressed';
    const { currentKind } = this;
    if (currentKind && priorityOf(currentKind) >= priorityOf(request.kind)) return `blocked by ${currentKind}`;
    return this.#isTooSoon(request, text) ? 'dedupe/cooldown' : undefined;
  }

  #isTooSoon(request: CoachingSpeechRequest, text: string) {
    const { lastSegmentAdviceText, lastTrainingReportText, lastSpokenAt, recentTexts } = this.#memory;
    if (request.kind === 'trainingReport') return text === lastTrainingReportText;
    if (request.kind !== 'segmentAdvice') return false;
    if (text === lastSegmentAdviceText) return true;
    if (shouldInterrupt(request) || this.isSpeaking) return false;
    const now = this.clock.now();
    return now - lastSpokenAt < gapMs || now - (recentTexts.get(text) ?? -Infinity) < repeatMs;
  }

  #remember(kind: CoachingSpeechKind, text: string) {
    const now = this.clock.now();
    const stillRecent = [...this.#memory.recentTexts].filter(([, at]) => now - at < repeatMs);
    this.#memory = {
      ...this.#memory,
      ...(kind === 'segmentAdvice' && { lastSegmentAdviceText: text }),
      ...(kind === 'trainingReport' && { lastTrainingReportText: text }),
      lastSpokenAt: now,
      recentTexts: new Map([...stillRecent, [text, now]]),
    };
    return this.#memory;
  }
}
