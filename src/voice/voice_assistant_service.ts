import { signal } from '@preact/signals';
import type { DeviceModel } from '../backend/device_model';
import { locale } from '../l10n/translate';
import { type Clock, wait } from '../platform/clock';
import { type JsonMap, textIn } from '../platform/json_fields';
import { guarded, logDebug } from '../platform/log';
import type { UserStore } from '../stores/user_store';
import { markServiceRecreated, type VoicePhase, type VoiceSession } from '../ui/voice_session_overlay';
import { type AiQuestion, type AskAi, askAi } from './ai_question';
import type { CorvelVoiceSessionApi } from './corvel_voice_session_api';
import { KwsAudioCapture, KwsEngine, VoiceTtsPlayer, WakeResponseHandler } from './idle_voice_pieces';
import type { PoseVoiceCommandHandler } from './pose_voice_commands';
import { TrainingContextStore } from './training_context_store';
import { buildClientId, coachPersona } from './voice_assistant_config';

interface Needs {
  user: Pick<UserStore, 'isGuest' | 'userId' | 'token' | 'onLogout'>;
  api: CorvelVoiceSessionApi;
  /** All kinds of device. Those that the person has bound have an address. */
  devices: () => readonly DeviceModel[];
  /** Ends what the coach is saying. */
  stopSpeaking: () => unknown;
  app: { id: string; version: string };
  clock: Clock;
}

/** How long a question waits for the one before. */
const patienceMs = 45_000;
const pollMs = 120;

/**
 * The coach's AI. It is told what happens on the training screen, and writes the report afterwards. It is connected when
 * there is something to ask.
 */
export class VoiceAssistantService implements VoiceSession {
  readonly contextStore = new TrainingContextStore();
  readonly poseTrainingActive = signal(false);
  /** Of the training screen, for what people tell it to do. */
  poseVoiceCommandHandler?: PoseVoiceCommandHandler | undefined;

  // What the overlay shows of a conversation. Nothing begins one yet.
  readonly sessionOverlayVisible = signal(false);
  readonly sessionPhase = signal<VoicePhase>('preparing');
  readonly userTranscript = signal('');
  readonly assistantText = signal('');

  readonly #keywords = new KwsEngine();
  readonly #capture = new KwsAudioCapture();
  readonly #wakeResponse = new WakeResponseHandler();
  readonly #player = new VoiceTtsPlayer((status, queueSize) => this.needs.api.sendPlaybackStatus(status, queueSize));

  #isAsking = false;
  /** Ends the questions that wait for their turn. */
  #life = new AbortController();
  #devicePage?: { name: string; category: string } | undefined;

  constructor(private readonly needs: Needs) {
    markServiceRecreated(this);
    needs.user.onLogout(this.deactivate);
  }

  /** Only people with an account may ask. */
  get canUseReportAnalysis() {
    const { isGuest, userId } = this.needs.user;
    return !isGuest && userId !== null;
  }

  /** Why the coach doesn't talk during a training. */
  get describeDialogueCoachingGate() {
    if (this.needs.user.isGuest) return 'guest_user';
    return this.needs.user.userId === null ? 'user_id_null' : 'smart_coach_off';
  }

  /**
   * One question at a time: the next one waits. An answer in the wrong language is asked for again in here, so callers
   * don't do that.
   */
  readonly requestPoseCoaching: AskAi = async (question) => {
    if (!this.canUseReportAnalysis) return undefined;
    const { clock } = this.needs;
    const life = this.#life.signal;
    const waitsUntil = clock.now() + patienceMs;
    while (this.#isAsking && !life.aborted && clock.now() < waitsUntil) await wait(clock, pollMs, life);
    if (this.#isAsking || life.aborted) return undefined;

    this.#isAsking = true;
    const reply = await guarded('VoiceAssistant', () => this.#ask(question));
    this.#isAsking = false;
    return reply;
  };

  setPoseTrainingActive(active: boolean) {
    this.poseTrainingActive.value = active;
  }

  /** What the AI was told about a training ends with it. */
  exitPoseTrainingMode() {
    if (!this.poseTrainingActive.value) return;
    this.poseVoiceCommandHandler = undefined;
    this.contextStore.clear();
    void guarded('VoiceAssistant', this.needs.stopSpeaking);
    this.setPoseTrainingActive(false);
  }

  /** The page of a device is open, or was closed. */
  setDeviceDetailActive(active: boolean, device: { deviceName?: string; deviceCategory?: string } = {}) {
    const { deviceName = '', deviceCategory = '' } = device;
    this.#devicePage = active ? { name: deviceName, category: deviceCategory } : undefined;
  }

  /** Somebody may have signed in: whatever was open belongs to the person before. */
  syncAfterAuthChange() {
    markServiceRecreated(this);
    this.deactivate();
  }

  /** The close button of the overlay. There is no conversation to end yet. */
  stopCloudSession() {}

  /** Ends the connection and all questions. The next question connects again. */
  readonly deactivate = () => {
    this.#life.abort();
    this.#life = new AbortController();
    this.#capture.stop();
    this.needs.api.disconnect();
  };

  /** For the end of the app. */
  releaseEngine() {
    for (const piece of [this.#keywords, this.#player, this.#capture, this.#wakeResponse]) piece.dispose();
  }

  async #ask({ instruction, context }: AiQuestion) {
    if (!(await this.#connect())) return undefined;
    const known = { ...this.contextStore.snapshot(), ...context, ...this.#surroundings() };
    return askAi(this.#analyze, { instruction, context: known });
  }

  /** False if there is no account to connect with. */
  async #connect() {
    const { api, user, app } = this.needs;
    const { scene } = this.contextStore;
    if (api.connectionState.value === 'connected') {
      if (scene) api.updateScene(scene, { ...this.contextStore.snapshot(), ...this.#surroundings() });
      return true;
    }
    if (!user.token) {
      logDebug('VoiceAssistant', 'Voice session requires a logged-in non-guest user');
      return false;
    }
    api.setAutoReconnect();
    await api.connect({
      userToken: user.token,
      clientId: buildClientId(app.id, app.version),
      appVersion: app.version,
      mac: this.#boundDevice()?.address,
    });
    return true;
  }

  readonly #analyze: AskAi = async ({ instruction, context }) => {
    const localeTag = textIn(context.locale) || locale.value;
    const result = await this.needs.api.requestAnalysis({
      scene: 'pose_training_report',
      intent: 'training_summary',
      context,
      userText: instruction,
      language: textIn(context.language),
      locale: localeTag,
      outputLanguage: textIn(context.output_language ?? context.outputLanguage ?? localeTag),
    });
    return result?.text;
  };

  /** Who speaks, in which language, and what people train with. */
  #surroundings(): JsonMap {
    const device = this.#device();
    return { ...coachPersona(), language: locale.value === 'en' ? 'en' : 'zh', ...(device && { device }) };
  }

  #device(): JsonMap | undefined {
    const { name, category } = this.#devicePage ?? {};
    if (name || category) return { ...(name && { name }), ...(category && { category }) };

    const bound = this.#boundDevice();
    if (!bound) return undefined;
    const { address, id, deviceCategory } = bound;
    return { mac: address, ...(id > 0 && { server_id: id }), ...(deviceCategory && { category: deviceCategory }) };
  }

  #boundDevice() {
    return this.needs.devices().find(({ isBind, address }) => isBind && address);
  }
}
