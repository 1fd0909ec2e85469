import type { Clock } from '../platform/clock';
import { logDebug, logError } from '../platform/log';
import type { VoiceFiles } from './matcha_tts_asset_loader';
import type { Answer, Order } from './matcha_tts_worker';

/** What is used of a Web Worker. */
export interface SpeechWorker {
  onmessage: ((event: MessageEvent<{ id: number; answer: Answer }>) => void) | null;
  onerror: ((event: ErrorEvent) => void) | null;
  postMessage(message: { id: number; order: Order }): void;
  terminate(): void;
}

const startLimitMs = 120_000;
const sentenceLimitMs = 90_000;

/** Makes speech in a worker of its own, one text after the other. */
export class MatchaTtsIsolateEngine {
  #ready = false;
  #worker?: SpeechWorker;
  #starting?: Promise<boolean>;
  #lastId = 0;
  readonly #pending = new Map<number, (answer: Answer) => void>();
  #stopWatching = () => {};

  constructor(
    private readonly newWorker: () => SpeechWorker,
    private readonly clock: Clock,
  ) {}

  get ready() {
    return this.#ready;
  }

  ensureStarted(voice: VoiceFiles): Promise<boolean> {
    if (this.#ready) return Promise.resolve(true);
    this.#starting ??= this.#start(voice).finally(() => (this.#starting = undefined));
    return this.#starting;
  }

  /** A wave file in memory, or undefined when nothing could be made of the text. */
  async generateToWaveFile(text: string, speed: number): Promise<Blob | undefined> {
    if (!this.#ready) return undefined;
    const answer = await this.#ask({ text, speed }, sentenceLimitMs);
    return 'wave' in answer && answer.wave ? new Blob([answer.wave], { type: 'audio/wav' }) : undefined;
  }

  dispose() {
    this.#end('disposed');
  }

  async #start(voice: VoiceFiles) {
    this.#end('replaced');
    try {
      this.#worker = this.newWorker();
      this.#worker.onmessage = ({ data }) => this.#settle(data.id, data.answer);
      this.#worker.onerror = (event) => this.#end(`crashed: ${event.message}`);
    } catch (error) {
      logError('MatchaTTS/isolate', error);
      return false;
    }
    const answer = await this.#ask({ voice }, startLimitMs);
    this.#ready = !('error' in answer);
    if (!this.#ready) this.#end('not started');
    logDebug('MatchaTTS/isolate', `ready=${this.#ready}`);
    return this.#ready;
  }

  #ask(order: Order, limitMs: number) {
    return new Promise<Answer>((resolve) => {
      const id = ++this.#lastId;
      this.#pending.set(id, resolve);
      if (this.#pending.size === 1) this.#watch(limitMs);
      this.#worker!.postMessage({ id, order });
    });
  }

  #settle(id: number, answer: Answer) {
    const caller = this.#pending.get(id);
    if (!caller) return;
    if ('error' in answer) logError('MatchaTTS/isolate', answer.error);
    this.#pending.delete(id);
    caller(answer);
    this.#watch(sentenceLimitMs);
    if ('error' in answer && answer.hasCrashed) this.#end('crashed');
  }

  /** Texts wait for each other in the worker, so only its silence shows that it hangs, not the age of a request. */
  #watch(limitMs: number) {
    this.#stopWatching();
    if (this.#pending.size) this.#stopWatching = this.clock.after(limitMs, () => this.#end('timeout'));
  }

  /** Whoever still waits gets an answer, and the next start makes a new worker. */
  #end(reason: string) {
    this.#ready = false;
    this.#stopWatching();
    this.#worker?.terminate();
    this.#worker = undefined;
    for (const caller of this.#pending.values()) caller({ error: reason, hasCrashed: true });
    if (this.#pending.size) logError('MatchaTTS/isolate', reason);
    this.#pending.clear();
  }
}
