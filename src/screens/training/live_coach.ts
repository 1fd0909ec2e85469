import { computed, effect, signal, untracked, type ReadonlySignal, type Signal } from '@preact/signals';
import * as z from 'zod/mini';
import type { DetectionEngine } from '../../detection/detection_engine';
import type { PoseFollowAlongBgm } from '../../detection/pose_video_session';
import { type Clock, isRecent } from '../../platform/clock';
import { guarded } from '../../platform/log';
import type { StorageService } from '../../platform/storage_service';
import type { LocalCoachingCopy } from '../../pose/coach/local_coaching_copy';
import type { CoachingSpeechService } from '../../speech/coaching_speech_service';
import { forSpeech } from '../../speech/matcha_tts_text';
import type { SystemCoachingTtsWarmup } from '../../speech/system_coaching_tts';
import { type CoachPanel, forPanel } from './coach_panel';
import { FollowCues } from './follow_cues';
import type { KnowledgeCoach } from './knowledge_coach';
import type { LessonVideo } from './lesson_video';
import { isPreparing, type Phase } from './phase';
import type { TwoPlayerMatch } from './two_player_match';

interface Needs {
  engine: Pick<
    DetectionEngine,
    'display' | 'isRunning' | 'session' | 'playerCount' | 'coachingAdviceEnabled' | 'actionTimeline'
  >;
  video: LessonVideo;
  match: { scorer: Pick<TwoPlayerMatch['scorer'], 'jointAngleDiffs'> };
  knowledge: Pick<KnowledgeCoach, 'knowledgeBase'>;
  speech: CoachingSpeechService;
  warmup: Pick<SystemCoachingTtsWarmup, 'ensureP0'>;
  bgm: PoseFollowAlongBgm;
  panel: CoachPanel;
  copy: LocalCoachingCopy;
  storage: StorageService;
  phase: ReadonlySignal<Phase>;
  clock: Clock;
}

/** What people are told about themselves, the most urgent first. */
const notices = {
  missing: { line: 'noUserDetectedSpoken', isUrgent: true, everyMs: 8000 },
  still: { line: 'noValidMotionSpoken', isUrgent: true, everyMs: 8000 },
  weak: { line: 'amplitudeDropSpoken', isUrgent: false, everyMs: 12_000 },
} as const;
type Notice = keyof typeof notices;
/** Whoever can move only a little seems to stop and go on all the time. So soon after it, only a longer stop is told. */
const doubtMs = 15_000;

/** Tells people what the camera sees of them: out of the picture, standing still, doing well. */
export class LiveCoach {
  /** Whether lines about the movements are wanted. Whoever can't be seen is told anyway. */
  readonly isEnabled: Signal<boolean>;
  readonly combo: FollowCues['combo'];
  readonly pulse: FollowCues['pulse'];

  /** The latest notice, until it is over. */
  #call: Promise<void> | undefined;
  readonly #cues: FollowCues;
  readonly #life = new AbortController();
  readonly #watches: (() => void)[];

  constructor(private readonly needs: Needs) {
    const { engine, video, match, speech, warmup, storage, phase, clock } = needs;
    this.isEnabled = signal(storage.get('pose_coaching_advice_enabled', z.boolean()) ?? false);
    engine.coachingAdviceEnabled = this.isEnabled.peek();
    this.#cues = new FollowCues(engine, video, match, phase, clock);
    this.combo = this.#cues.combo;
    this.pulse = this.#cues.pulse;

    speech.onPlaybackStart = this.#makeRoom;
    speech.onSpeakComplete = this.#giveRoomBack;
    void guarded('PoseComparison', () => speech.initialize());
    const options = { synthesize: speech.prepareUtterance, life: this.#life.signal };
    void guarded('PoseComparison', () => warmup.ensureP0(options));
    this.#watches = [this.#tellNotices(), this.#tellAdvice()];
  }

  setEnabled = (isEnabled: boolean) => {
    const { engine, speech, panel, storage } = this.needs;
    if (isEnabled === this.isEnabled.peek()) return;
    this.isEnabled.value = isEnabled;
    engine.coachingAdviceEnabled = isEnabled;
    void storage.save('pose_coaching_advice_enabled', isEnabled);
    if (isEnabled) return;
    panel.text.value = undefined;
    panel.centreText.value = undefined;
    speech.stop();
  };

  /** Nobody listens to a locked phone: what would be said meanwhile isn't said later either. */
  setListened(isListened: boolean) {
    const { speech } = this.needs;
    speech.enabled = isListened;
    if (!isListened) speech.stop();
  }

  onClose() {
    const { speech } = this.needs;
    this.#life.abort();
    for (const end of this.#watches) end();
    this.#cues.onClose();
    speech.suppressPlayback('pose_page_dispose');
    speech.stop();
  }

  /** Nobody is to follow a video that waits for the coach or for the end of a rest. */
  readonly #isFollowing = computed(() => {
    const { phase, engine, video } = this.needs;
    return phase.value === 'running' && engine.isRunning && video.isPlaying;
  });

  readonly #notice = computed((): Notice | undefined => {
    const { isUserMissing, isUserStill, userAmplitudeDropped } = this.needs.engine.display;
    if (!this.#isFollowing.value) return undefined;
    if (isUserMissing.value) return 'missing';
    if (isUserStill.value) return 'still';
    return userAmplitudeDropped.value ? 'weak' : undefined;
  });

  #tellNotices() {
    const { copy, clock, engine, panel } = this.needs;
    let told: Notice | undefined;
    let wentOnAt = -Infinity;
    return effect(() => {
      const notice = this.#notice.value;
      return untracked(() => {
        const isBack = !notice && this.#isFollowing.peek() && this.#isBackFrom(told);
        told = undefined;
        if (isBack) void this.#welcomeBack();
        if (!notice) return undefined;
        const { line, isUrgent, everyMs } = notices[notice];
        const say = () => {
          if (notice === 'still' && engine.session?.isUserListening) return;
          told = notice;
          this.#call = this.#say(copy[line](), isUrgent);
        };
        if (notice !== 'still' || !isRecent(clock, wentOnAt, doubtMs)) say();
        const endCalls = clock.every(everyMs, say);
        return () => {
          endCalls();
          if (notice !== 'still') return;
          if (engine.session?.isUserMoving) wentOnAt = clock.now();
          // The panel tells them to move, too.
          if (panel.text.peek()?.kind === 'advice') panel.text.value = undefined;
        };
      });
    });
  }

  /**
   * Not people who go on standing there while the coach rests, nor anybody when only the camera was changed or when the
   * lesson asks for nothing more.
   */
  #isBackFrom(notice: Notice | undefined) {
    const { display, session } = this.needs.engine;
    if (!display.userPose.peek()) return false;
    return notice === 'missing' || (notice === 'still' && session?.isUserMoving);
  }

  /** Most people come back while they are being called. */
  async #welcomeBack() {
    await this.#call;
    if (this.#isFollowing.peek() && !this.#notice.peek()) await this.#say(this.needs.copy.resumeSpoken(), false);
  }

  /** Only what is urgent cuts off another line. */
  async #say(text: string, isUrgent: boolean) {
    const { speech } = this.needs;
    if (isUrgent || !speech.isSpeaking) await speech.speak({ text, kind: 'systemNotice', interrupt: isUrgent });
  }

  /** After each segment, and as soon as somebody stands still, in lessons whose authors wrote nothing down. */
  #tellAdvice() {
    const latest = computed(() => this.needs.engine.session?.latestAdvice.value);
    return effect(() => {
      const advice = latest.value;
      if (advice) untracked(() => this.#advise(advice));
    });
  }

  #advise(text: string) {
    const { engine, knowledge, panel, speech } = this.needs;
    if (!this.isEnabled.peek() || knowledge.knowledgeBase.peek() || engine.session?.isUserListening) return;
    panel.text.value = { kind: 'advice', text: forPanel(text, 'advice') };
    // Next comes a call to move, which would cut this off, or a welcome, which this would keep from being heard.
    if (engine.session?.isUserStill || engine.display.isUserMissing.peek()) return;
    const spoken = forSpeech(text, { compact: false });
    if (spoken) void speech.speakAwaitingCompletion({ text: spoken, kind: 'segmentAdvice', interrupt: true });
  }

  readonly #makeRoom = () => {
    const { bgm, video, panel, phase } = this.needs;
    const epoch = bgm.duck();
    video.session.peek()?.duck(epoch);
    if (!isPreparing(phase.peek()) && this.isEnabled.peek()) panel.isSpeaking.value = true;
    return epoch;
  };

  readonly #giveRoomBack = (epoch?: number) => {
    const session = this.needs.video.session.peek();
    session?.unduck(epoch, epoch === undefined);
    session?.resumeIfInterrupted();
    this.needs.panel.isSpeaking.value = false;
  };
}
