import { batch, effect, type ReadonlySignal, signal, type Signal, untracked } from '@preact/signals';
import type { DetectionEngine } from '../../detection/detection_engine';
import type { StartCountdownBeepPlayer } from '../../detection/start_countdown_beep_player';
import { type MessageKey, translate } from '../../l10n/translate';
import type { AppLifecycle } from '../../platform/app_lifecycle';
import { type Clock, wait } from '../../platform/clock';
import { attempt, guarded, logError } from '../../platform/log';
import { Newest } from '../../platform/newest';
import { wholeWhileTrue } from '../../platform/when_true';
import type { CoachingSpeechService } from '../../speech/coaching_speech_service';
import { showToast } from '../../ui/toast';
import type { KnowledgeCoach } from './knowledge_coach';
import type { LessonVideo } from './lesson_video';
import { isLocked, isPreparing, isTraining, type Phase, type Step } from './phase';
import type { SessionArchive } from './report/session_archive';
import type { Measured } from './report/session_report';
import type { TrainingCamera } from './training_camera';
import type { TwoPlayerMatch } from './two_player_match';

interface Needs {
  phase: Signal<Phase>;
  camera: TrainingCamera;
  video: LessonVideo;
  engine: DetectionEngine;
  knowledge: Pick<KnowledgeCoach, 'prepare' | 'speakIntro' | 'end'>;
  match: Pick<TwoPlayerMatch, 'summary' | 'finish'>;
  speech: Pick<CoachingSpeechService, 'speak' | 'stop' | 'resetSession' | 'allowPlayback' | 'suppressPlayback'>;
  beeps: StartCountdownBeepPlayer;
  clock: Clock;
  lifecycle: AppLifecycle;
  newArchive: () => SessionArchive;
}

/** So much of a training may be lost when the app is ended without going to the background before. */
const notedEveryMs = 60_000;

function explain(error: unknown) {
  logError('PoseComparison', error);
  return translate('cameraNotReady');
}

/**
 * Leads through one session after the other. A start is a row of steps in one run, which ends with the session: whatever
 * a step has started beside the engine it ends when the run is aborted.
 */
export class SessionFlow {
  readonly phase: ReadonlySignal<Phase>;
  /** What the start is busy with, while the phase is `preparing`. */
  readonly task = signal<MessageKey>('preparingFollowAlongSession');
  /** Of the briefing and of the countdown. */
  readonly secondsLeft = signal(0);
  /** What is kept of the session that runs or has ended last. */
  readonly archive = signal<SessionArchive | undefined>(undefined);
  /** The session is over and kept, its report can be told. */
  onEnded = (_archive: SessionArchive) => {};

  /** Called as soon as a session ends, also by leaving. */
  onMeasured = (_measured: Measured) => {};

  readonly #runs = new Newest();
  #run = this.#runs.begin();
  #skipBriefing = () => {};
  readonly #watches: (() => void)[];

  constructor(private readonly needs: Needs) {
    this.phase = needs.phase;
    this.#watches = [
      effect(() => {
        if (!needs.video.isCompleted || !isTraining(this.phase.value)) return;
        untracked(() => void this.end({ isVideoOver: true }));
      }),
      effect(() => {
        const trouble = this.phase.value === 'running' && this.#trouble;
        if (!trouble) return;
        untracked(this.pause);
        showToast(trouble);
      }),
      effect(() => {
        if (!needs.lifecycle.isInForeground.value) untracked(this.#noteSoFar); // The phone may end the app there.
      }),
      // While the video stands there is nothing new.
      needs.clock.every(notedEveryMs, () => void (needs.video.isPlaying && this.#noteSoFar())),
    ];
  }

  /** The one button for start, cancel, pause and going on. */
  toggle = () => {
    const phase = this.needs.phase.peek();
    if (isPreparing(phase)) this.cancel();
    else if (phase === 'running') this.pause();
    else if (phase === 'paused') void this.resume();
    else void this.start();
  };

  start = async () => {
    const { phase, camera, knowledge } = this.needs;
    if (phase.peek() === 'scanning' || isLocked(phase.peek())) return;
    const run = this.#runs.begin();
    this.#run = run;
    run.addEventListener('abort', this.#letGo);
    phase.value = 'scanning';
    const trouble = await this.#take(run, [
      camera.findStance,
      this.#prepare,
      knowledge.prepare,
      this.#whole(this.#brief),
      this.#whole(this.#countIn),
      this.#begin,
    ]);
    if (!trouble) return;
    this.cancel();
    showToast(trouble);
  };

  /** Gives up a start. A training that runs is ended, not cancelled: it is worth keeping. */
  cancel = () => {
    const { phase, speech, camera } = this.needs;
    if (phase.peek() !== 'scanning' && !isPreparing(phase.peek())) return;
    this.#runs.cancel();
    phase.value = 'idle';
    speech.stop();
    void camera.showPreview();
  };

  skipBriefing = () => this.#skipBriefing();

  pause = () => {
    const { phase, engine, speech } = this.needs;
    if (phase.peek() !== 'running') return;
    phase.value = 'paused';
    engine.pause();
    speech.suppressPlayback('pause_detection');
    speech.stop();
  };

  resume = async () => {
    const { phase, camera, video } = this.needs;
    if (phase.peek() !== 'paused') return;
    const trouble = await this.#take(this.#run, [video.ensureReady, camera.open, this.#goOn]);
    if (trouble) showToast(trouble);
  };

  /** What was measured is kept before anything else happens. */
  end = async ({ isVideoOver = false, isRewound = true } = {}) => {
    const { phase, camera, video, knowledge, speech } = this.needs;
    if (!isTraining(phase.peek())) return;
    const archive = this.#keep();
    phase.value = 'ending';
    this.#runs.cancel();
    camera.close();
    await guarded('PoseComparison', () => {
      if (isVideoOver) return video.freezeAtEnd();
      return isRewound ? video.rewind() : undefined;
    });
    await guarded('PoseComparison', () => knowledge.end({ isLastLineAwaited: isVideoOver }));
    if (phase.peek() !== 'ending') return; // The person has left meanwhile.
    speech.allowPlayback('end_detection');
    phase.value = 'ended';
    if (archive) this.onEnded(archive);
  };

  /** Whoever leaves a training has its record, but no report is told. */
  onClose() {
    for (const end of this.#watches) end();
    if (isTraining(this.needs.phase.peek())) this.#keep();
    this.#runs.cancel();
    this.needs.phase.value = 'idle';
    this.needs.beeps.dispose();
  }

  /** What is gone in the middle of a training. It waits then: going on opens the camera and the video again. */
  get #trouble() {
    const { engine, camera, video } = this.needs;
    if (engine.display.isCameraLost.value) return camera.service.errorMessage ?? translate('cameraNotReady');
    return video.isBroken ? translate('videoNotReady') : undefined;
  }

  /** Called the moment a run ends, before the next begins: all that it stops is that run's own. */
  readonly #letGo = () => this.needs.engine.stop();

  /** Should the phone end the app, that much is in the history. */
  readonly #noteSoFar = () => {
    const { phase, match, engine, video } = this.needs;
    if (!isTraining(phase.peek())) return;
    void guarded('PoseComparison', () => {
      const measured = {
        match: match.summary,
        report: engine.session?.finish(),
        followedShare: video.followedShare.peek(),
      };
      return this.archive.peek()?.note(measured);
    });
  };

  /** Each step for itself: one that fails must not leave the engine running or cost the report. */
  #keep() {
    const { engine, match, video } = this.needs;
    const archive = this.archive.peek();
    const measured = {
      match: attempt('PoseComparison', () => match.finish()),
      report: attempt('PoseComparison', () => engine.stop()),
      followedShare: video.followedShare.peek(),
    };
    void guarded('PoseComparison', () => archive?.keep(measured));
    attempt('PoseComparison', () => this.onMeasured(measured));
    return archive;
  }

  /** Gives what went wrong. Nothing did if the run is over: whoever ended it has tidied up. */
  async #take(run: AbortSignal, steps: readonly Step[]): Promise<string | undefined> {
    for (const step of steps) {
      const trouble = await step(run).catch(explain);
      if (run.aborted) return undefined;
      if (trouble) return trouble;
    }
    return undefined;
  }

  readonly #prepare: Step = async () => {
    const { phase, video, engine, speech, clock } = this.needs;
    batch(() => {
      this.archive.value = undefined;
      this.task.value = 'preparingFollowAlongSession';
      phase.value = 'preparing';
    });
    speech.stop();
    speech.resetSession();
    speech.allowPlayback('start_detection');
    await clock.nextFrame(); // What follows is heavy, and the person should see why the screen stands still.
    const trouble = await video.ensureReady();
    if (trouble) return trouble;
    await video.rewind();
    this.task.value = 'preparingFollowAlongEngine';
    const text = translate('preparingFollowAlongEngineSpeech');
    if (!engine.isReady) void speech.speak({ text, kind: 'systemNotice', interrupt: false });
    await engine.prepare(video.path);
  };

  /** Nobody hears a locked phone, and whoever comes back to it has to find their place again. */
  readonly #whole =
    (step: Step): Step =>
    (run) =>
      wholeWhileTrue(this.needs.lifecycle.isInForeground, run, step);

  readonly #brief: Step = async (run) => {
    const over = new AbortController();
    this.#skipBriefing = () => over.abort();
    await this.#count('briefing', AbortSignal.any([run, over.signal]));
  };

  readonly #countIn: Step = async (run) => {
    const { speech, beeps, knowledge } = this.needs;
    speech.stop();
    await this.#count('countdown', run, beeps.playTick);
    if (!run.aborted) await beeps.playStart();
    this.secondsLeft.value = 0;
    if (!run.aborted) await knowledge.speakIntro(run);
  };

  readonly #begin: Step = async (run) => {
    const { phase, video, engine, newArchive } = this.needs;
    const trouble = await video.ensureReady();
    if (trouble || run.aborted) return trouble;
    await engine.start(video, video.path);
    if (run.aborted) return;
    batch(() => {
      this.archive.value = newArchive();
      phase.value = 'running';
    });
  };

  readonly #goOn: Step = async () => {
    const { phase, video, engine, speech } = this.needs;
    speech.allowPlayback('resume_detection');
    void speech.speak({ text: translate('continueCoaching'), kind: 'systemNotice', interrupt: false });
    await engine.start(video, video.path);
    if (engine.isRunning) phase.value = 'running'; // Else it was ended in the meantime.
  };

  async #count(phase: 'briefing' | 'countdown', life: AbortSignal, beep = async () => {}) {
    for (let secondsLeft = 3; secondsLeft > 0 && !life.aborted; secondsLeft--) {
      batch(() => {
        this.secondsLeft.value = secondsLeft;
        this.needs.phase.value = phase;
      });
      await Promise.all([beep(), wait(this.needs.clock, 1000, life)]);
    }
  }
}
