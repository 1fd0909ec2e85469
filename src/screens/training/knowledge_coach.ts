import { effect, signal, untracked, type ReadonlySignal } from '@preact/signals';
import type { DetectionEngine } from '../../detection/detection_engine';
import type { AppLifecycle } from '../../platform/app_lifecycle';
import { type Clock, wait, within } from '../../platform/clock';
import { guarded, logDebug } from '../../platform/log';
import { wholeWhileTrue } from '../../platform/when_true';
import { CourseCoachingPolicy } from '../../pose/course/course_coaching_policy';
import type { CourseKbSegment } from '../../pose/course/course_kb_segment';
import type { CourseKnowledgeBase } from '../../pose/course/course_knowledge_base';
import type { CourseKnowledgeBaseCatalog } from '../../pose/course/course_knowledge_base_catalog';
import type { CoachingSpeechService } from '../../speech/coaching_speech_service';
import { CourseKbCoach } from '../../speech/course_kb_coach';
import type { CoachPanel } from './coach_panel';
import type { KnowledgeWarmUp } from './knowledge_warm_up';
import type { Lesson } from './lesson';
import type { LessonVideo } from './lesson_video';
import type { Phase, Step } from './phase';

interface Needs {
  lesson: Pick<Lesson, 'id' | 'jsonUrl' | 'jsonMd5'>;
  catalog: Pick<CourseKnowledgeBaseCatalog, 'invalidate' | 'load' | 'hasKnowledgeBase'>;
  warmUp: KnowledgeWarmUp;
  engine: Pick<DetectionEngine, 'actionTimeline' | 'coachingAdviceEnabled'>;
  video: LessonVideo;
  speech: CoachingSpeechService;
  panel: CoachPanel;
  phase: ReadonlySignal<Phase>;
  lifecycle: AppLifecycle;
  clock: Clock;
}

/** How long a start waits for a knowledge base on a slow connection. */
const patienceMs = 5000;
const longestLastLineMs = 25_000;
/** For a line that stands on the screen but isn't heard: the phone has no voice, or something urgent cut it off. */
const readingMs = (text: string) => 1000 + 50 * text.length;

/** Says what the lesson's authors wrote down for each moment of the video, and keeps its rests. */
export class KnowledgeCoach {
  readonly knowledgeBase = signal<CourseKnowledgeBase | undefined>(undefined);
  /** Of a rest; undefined when there is none. */
  readonly restSecondsLeft = signal<number | undefined>(undefined);

  /** A new one for each session: it knows what was said. */
  #coach: CourseKbCoach | undefined;
  #loading: Promise<void> | undefined;
  #run = AbortSignal.abort();
  /** What is being told, a rest included. Nothing else begins meanwhile. */
  #telling: Promise<void> | undefined;
  #skip = new AbortController();
  #isClosed = false;
  readonly #endWatch: () => void;

  constructor(private readonly needs: Needs) {
    this.#endWatch = effect(() => {
      if (needs.phase.value !== 'running') return;
      const { positionMs } = needs.video;
      untracked(() => this.#tellWhatIsDue(positionMs));
    });
  }

  /** When the screen opens. */
  load(): Promise<void> {
    this.#loading ??= this.#load().finally(() => (this.#loading = undefined));
    return this.#loading;
  }

  /** A step of each start: the engine learns what the lesson asks for when, and the first lines are made. */
  prepare: Step = async (run) => {
    const { lesson, catalog, warmUp, clock } = this.needs;
    // Perhaps there was no connection when the screen opened.
    const isExpected = lesson.jsonUrl !== undefined || catalog.hasKnowledgeBase(lesson.id);
    if (!this.knowledgeBase.peek() && isExpected) await within(clock, patienceMs, this.load(), run);
    if (run.aborted) return;

    this.#run = run;
    const coach = this.#bringCoach();
    if (coach?.hasKb && this.#mayTell) await warmUp.beforeStart(coach, run);
  };

  /** The last step before the video plays. */
  speakIntro: Step = async () => {
    const { text, speak } = this.#coach?.knowledgeBase.intro ?? {};
    if (speak && text && this.#mayTell) await this.#speak(text);
  };

  /** The video goes on where the rest ends. */
  skipRest = () => this.#skip.abort();

  /** Drops what wasn't said yet. When the video is over, a line under way is heard to its end first. */
  async end({ isLastLineAwaited }: { isLastLineAwaited: boolean }) {
    const { panel, speech, clock } = this.needs;
    this.#coach?.discardUnspokenTips();
    if (isLastLineAwaited && this.#telling) {
      const isOver = new AbortController();
      void this.#telling.then(() => isOver.abort());
      await wait(clock, longestLastLineMs, isOver.signal);
    }
    speech.stop();
    panel.centreText.value = undefined;
    this.#clearPanel();
  }

  onClose() {
    this.#isClosed = true;
    this.#endWatch();
  }

  get #mayTell() {
    const { engine } = this.needs;
    return new CourseCoachingPolicy(this.#coach !== undefined, engine.coachingAdviceEnabled).speaksKnowledgeBase;
  }

  async #load() {
    const { lesson, catalog, warmUp } = this.needs;
    catalog.invalidate(lesson.id);
    const found = await catalog.load(lesson.id, lesson.jsonMd5);
    if (this.#isClosed) return;
    this.knowledgeBase.value = found;
    if (!this.#run.aborted) this.#bringCoach(); // The start has waited long enough, and the training is on.
    logDebug('PoseComparison', found ? `course KB loaded id=${found.kbId}` : `no course KB for ${lesson.id}`);
    if (found) void warmUp.whileIdle(new CourseKbCoach(found));
  }

  #bringCoach() {
    const base = this.knowledgeBase.peek();
    this.#coach = base && new CourseKbCoach(base);
    this.needs.engine.actionTimeline = base?.toActionTimeline();
    return this.#coach;
  }

  #tellWhatIsDue(positionMs: number) {
    const coach = this.#coach;
    if (!coach || this.#telling) return;
    coach.skipPastDue(positionMs); // Also while nothing is to be said: it isn't said later either.
    if (!this.#mayTell || !this.needs.speech.canAccept()) return;

    const segment = coach.dueSegmentEntry(positionMs);
    if (segment) return this.#tell(() => this.#enter(segment, coach));
    const planned = coach.dueScheduledTip(positionMs);
    if (!planned) return;
    planned.done = true;
    this.#tell(() => this.#mention(planned.tip.text));
  }

  #tell(line: () => Promise<void>) {
    // Not begun before `#telling` is set: a line that stops the video calls back here at once.
    this.#telling = Promise.resolve()
      .then(() => guarded('PoseComparison', line))
      .then(() => (this.#telling = undefined));
  }

  #enter(segment: CourseKbSegment, coach: CourseKbCoach) {
    void this.needs.warmUp.forSegment(coach, segment.startMs);
    const text = coach.entryText(segment);
    if (segment.restSec > 0) return this.#rest(segment, text);
    return segment.pauseVideo ? this.#explain(text) : this.#mention(text);
  }

  /** Beside the video, which plays on. */
  async #mention(text: string) {
    this.needs.panel.text.value = { kind: 'knowledge', text };
    await this.#speak(text);
  }

  async #explain(text: string) {
    const { panel, phase, clock } = this.needs;
    await this.#pauseFor(text, async (stay) => {
      const isHeard = await this.#speak(text);
      const isRead = phase.peek() === 'running' && panel.centreText.peek() === text;
      if (!isHeard && isRead) await wait(clock, readingMs(text), stay);
    });
  }

  /** None of the rest's own pictures are played. */
  async #rest({ restSec, endMs }: CourseKbSegment, text: string) {
    const { video, clock } = this.needs;
    this.#skip = new AbortController();
    await this.#pauseFor(text, async (stay) => {
      const life = AbortSignal.any([stay, this.#skip.signal]);
      void this.#speak(text);
      for (let secondsLeft = restSec; secondsLeft > 0 && !life.aborted; secondsLeft--) {
        this.restSecondsLeft.value = secondsLeft;
        await wait(clock, 1000, life);
      }
      this.restSecondsLeft.value = undefined;
      if (!stay.aborted) await video.skipTo(endMs);
    });
  }

  /** The text stands large in the middle, and the video waits. */
  async #pauseFor(text: string, telling: (stay: AbortSignal) => Promise<void>) {
    const { panel, video, lifecycle } = this.needs;
    const { centreText } = panel;
    const letGo = video.hold({ isRest: true });
    this.#clearPanel(); // What stands there belongs to the movement before.
    centreText.value = text;
    await guarded('PoseComparison', () => wholeWhileTrue(lifecycle.isInForeground, this.#run, telling));
    if (centreText.peek() === text) centreText.value = undefined;
    letGo();
  }

  #clearPanel() {
    const { text } = this.needs.panel;
    if (text.peek()?.kind !== 'report') text.value = undefined;
  }

  #speak(text: string) {
    const preparedAudioPath = this.#coach?.wavPath(text);
    return this.needs.speech.speakAwaitingCompletion({
      text,
      kind: 'courseKbCue',
      interrupt: false,
      preparedAudioPath,
    });
  }
}
