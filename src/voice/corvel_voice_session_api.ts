import { signal } from '@preact/signals';
import { Broadcast } from '../platform/broadcast';
import type { Clock } from '../platform/clock';
import { decodeJsonMap, type JsonMap } from '../platform/json_fields';
import { guarded, logDebug } from '../platform/log';
import { Newest } from '../platform/newest';
import type { OpenSocket, Socket, SocketListener } from '../platform/socket';
import { buildWsUrl, type ConnectParams, voiceAssistantConfig as config } from './voice_assistant_config';
import {
  analyzeData,
  envelope,
  playbackStatus,
  readMessages,
  sceneData,
  type VoiceAnalyzeRequest,
  type VoiceAnalyzeResult,
  type VoiceMessage,
} from './voice_protocol';

type VoiceConnectionState = 'disconnected' | 'connecting' | 'connected' | 'reconnecting' | 'failed';
type VoiceSessionState = 'idle' | 'connecting' | 'speaking' | 'error' | 'quotaExceeded';

interface Settings {
  host: string;
  /** Prints whole questions, with all that they tell about a person. For developers only. */
  printsQuestions: boolean;
}

/**
 * The connection to the coach's AI: one at most, made anew when it breaks. Nothing here throws. What couldn't be asked,
 * or wasn't answered, comes back as undefined.
 */
export class CorvelVoiceSessionApi implements SocketListener {
  readonly connectionState = signal<VoiceConnectionState>('disconnected');
  readonly sessionState = signal<VoiceSessionState>('idle');
  readonly messages = new Broadcast<VoiceMessage>();
  /** The coach's speech. */
  readonly audioChunks = new Broadcast<Uint8Array>();

  /** Missing as long as nobody may connect: before the first `connect`, after `disconnect` and after a refusal. */
  #params?: ConnectParams | undefined;
  #socket?: Socket | undefined;
  /** Each connection is a turn: its end closes the socket, also one that is still opening. */
  readonly #connections = new Newest();
  #opening?: { address: string; done: Promise<void> } | undefined;
  #autoReconnect = false;
  #reconnectAttempts = 0;
  #cancelReconnect = () => {};
  readonly #questions = new Map<string, (result: VoiceAnalyzeResult | undefined) => void>();

  constructor(
    private readonly openSocket: OpenSocket,
    private readonly clock: Clock,
    private readonly settings: Settings,
  ) {}

  setAutoReconnect() {
    this.#autoReconnect = true;
  }

  async connect(params: ConnectParams) {
    this.#params = params;
    this.#reconnectAttempts = 0;
    this.#cancelReconnect();
    if (!this.#isConnected) await this.#connect(params, 'connecting');
  }

  async ensureConnected() {
    if (!this.#isConnected && this.#params) await this.#connect(this.#params, 'reconnecting');
  }

  disconnect() {
    this.#forgetPerson();
    this.#autoReconnect = false;
    this.#connections.cancel();
    this.#opening = undefined;
    this.#onEnded();
    this.#become('disconnected', 'idle');
    log('disconnected');
  }

  async requestAnalysis(request: VoiceAnalyzeRequest): Promise<VoiceAnalyzeResult | undefined> {
    await this.ensureConnected();
    if (!this.#isConnected) {
      log('analyze failed: not connected');
      return undefined;
    }
    const id = crypto.randomUUID();
    const { scene, intent, language, locale, outputLanguage } = request;
    log(`analyze requestId=${id}`, { scene, intent, language, locale, outputLanguage });
    const message = envelope('analyze', analyzeData(request, id), this.clock.now(), id);
    if (this.settings.printsQuestions) log('[ReportSample]', JSON.stringify(message, null, 2));

    const answer = new Promise<VoiceAnalyzeResult | undefined>((resolve) => this.#questions.set(id, resolve));
    this.#send(message);
    const cancelTimeout = this.clock.after(config.analyzeMs, () => {
      log(`analyze timeout requestId=${id}`);
      this.#answer(id, undefined);
    });
    const result = await answer;
    cancelTimeout();
    return result;
  }

  updateScene(scene: string, context: JsonMap) {
    if (!this.#isConnected) return;
    this.#send(envelope('scene_update', sceneData(scene, context), this.clock.now()));
    log(`scene_update scene=${scene}`);
  }

  sendPlaybackStatus(status: string, queueSize: number) {
    if (!this.#isConnected) return;
    this.#send(playbackStatus(status, queueSize, this.clock.now()));
    if (status === 'playing' || queueSize > 0) this.sessionState.value = 'speaking';
  }

  onText(text: string) {
    const json = decodeJsonMap(text, (error) => log('parse text failed:', error, text));
    if (!json) return;
    const messages = readMessages(json);
    if (messages) for (const message of messages) this.#take(message);
    else log('unknown message:', text);
  }

  onBytes(bytes: Uint8Array) {
    if (bytes.length === 0) return;
    this.sessionState.value = 'speaking';
    this.audioChunks.add(bytes);
  }

  onClose() {
    log('socket closed');
    this.#onEnded();
    if (this.#params && this.#autoReconnect) this.#scheduleReconnect();
    else this.#become('disconnected', 'idle');
  }

  get #isConnected() {
    return this.connectionState.value === 'connected';
  }

  #connect(params: ConnectParams, state: 'connecting' | 'reconnecting'): Promise<void> {
    const address = buildWsUrl(this.settings.host, params);
    if (this.#opening?.address === address) return this.#opening.done;

    const opening = { address, done: this.#open(address, state) };
    this.#opening = opening;
    void opening.done.then(() => {
      if (this.#opening === opening) this.#opening = undefined;
    });
    return opening.done;
  }

  async #open(address: string, state: 'connecting' | 'reconnecting') {
    const isFirst = state === 'connecting';
    this.#become(state, isFirst ? 'connecting' : this.sessionState.value);
    log(`${state} attempt=${this.#reconnectAttempts + 1} ${address.replace(/(user_token=)[^&]*/, '$1*****')}`);

    const turn = this.#connections.begin();
    const patience = new AbortController();
    const cancelTimeout = this.clock.after(isFirst ? config.firstConnectMs : config.reconnectMs, () =>
      patience.abort(),
    );
    const life = AbortSignal.any([turn, patience.signal]);
    const socket = await guarded('CorvelWS', () => this.openSocket(address, this, life));
    cancelTimeout();
    if (turn.aborted) return; // Whoever ended it has said what holds now.

    if (socket) {
      this.#socket = socket;
      this.#reconnectAttempts = 0;
      this.#become('connected', this.sessionState.value === 'connecting' ? 'idle' : this.sessionState.value);
    } else if (this.#autoReconnect) {
      this.#scheduleReconnect();
    } else {
      this.#become('failed', 'error');
    }
  }

  #scheduleReconnect() {
    if (this.#reconnectAttempts >= config.mostReconnects) {
      log(`reconnect gave up after ${this.#reconnectAttempts} attempts`);
      return this.#become('failed', 'error');
    }
    const delay = Math.min(config.reconnectDelayMs * 2 ** this.#reconnectAttempts, config.longestReconnectDelayMs);
    this.#reconnectAttempts++;
    this.connectionState.value = 'reconnecting';
    log(`reconnect in ${delay}ms (attempt ${this.#reconnectAttempts}/${config.mostReconnects})`);
    this.#cancelReconnect();
    this.#cancelReconnect = this.clock.after(delay, () => this.ensureConnected()); // Someone may have asked meanwhile.
  }

  #take(message: VoiceMessage) {
    log(message.type, message);
    switch (message.type) {
      case 'update_dialogue':
        this.messages.add(message);
        return this.#takeLine(message);
      case 'analyze_result':
        return this.#takeResult(message);
      case 'error':
        this.messages.add(message);
        return this.#takeError(message);
      default:
        return this.messages.add(message);
    }
  }

  /** What the coach says to a question is its answer, whatever else follows. */
  #takeLine({ role, content, requestId }: VoiceMessage & { type: 'update_dialogue' }) {
    const text = content.trim();
    if (role === 'assistant' && requestId && text) this.#answer(requestId, { requestId, status: 'ok', text });
  }

  #takeResult({ requestId, status, text }: VoiceMessage & { type: 'analyze_result' }) {
    if (!requestId) return;
    const content = text?.trim();
    if (content) this.messages.add({ type: 'update_dialogue', role: 'assistant', content, requestId });
    const isOk = status === 'ok' || status === 'partial';
    this.#answer(
      requestId,
      isOk ? { requestId, status, text: content || undefined } : { requestId, status, error: status },
    );
  }

  #takeError({ code, requestId }: VoiceMessage & { type: 'error' }) {
    if (code === 'QUOTA_EXCEEDED') this.sessionState.value = 'quotaExceeded';
    if (code === 'UNAUTHORIZED') {
      this.#forgetPerson(); // Or the refused token would be tried again and again.
      this.#become('failed', 'error');
    }
    if (requestId) this.#answer(requestId, { requestId, status: 'error', error: code });
  }

  #answer(requestId: string, result: VoiceAnalyzeResult | undefined) {
    this.#questions.get(requestId)?.(result);
    this.#questions.delete(requestId);
  }

  #send(message: JsonMap) {
    this.#socket?.send(JSON.stringify(message));
  }

  #onEnded() {
    this.#socket = undefined;
    for (const id of this.#questions.keys()) this.#answer(id, undefined);
  }

  #forgetPerson() {
    this.#params = undefined;
    this.#reconnectAttempts = 0;
    this.#cancelReconnect();
  }

  #become(connection: VoiceConnectionState, session: VoiceSessionState) {
    this.connectionState.value = connection;
    this.sessionState.value = session;
  }
}

const log = (...details: unknown[]) => logDebug('CorvelWS', ...details);
