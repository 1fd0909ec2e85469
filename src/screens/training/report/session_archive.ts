import { signal } from '@preact/signals';
import { translate } from '../../../l10n/translate';
import { type Clock, within } from '../../../platform/clock';
import { guarded } from '../../../platform/log';
import type { CourseKnowledgeBase } from '../../../pose/course/course_knowledge_base';
import type { FinishedLesson, ReportUploads } from '../../../report/report_uploads';
import type { TrainingHistoryStore } from '../../../report/training_history_store';
import type { UserStore } from '../../../stores/user_store';
import { showToast } from '../../../ui/toast';
import type { Lesson } from '../lesson';
import { type Measured, reportOf, type SessionReport, type Told } from './session_report';

/** How long whoever wants to read the report waits for the classroom's id. */
const uploadPatienceMs = 8000;
/** A session isn't lost because its picture hangs. */
const snapshotPatienceMs = 2000;

interface Needs {
  lesson: Lesson;
  history: Pick<TrainingHistoryStore, 'saveFromReport' | 'saveFromPkSummary' | 'change' | 'getDetail'>;
  uploads: Pick<ReportUploads, 'note' | 'send'>;
  /** A JPEG of where the video stands. */
  takeSnapshot: () => Promise<Blob | undefined>;
  user: Pick<UserStore, 'userId'>;
  clock: Clock;
}

/**
 * The record of one session: on the phone, and in the classroom for its courses. Each session has its own, so that a late
 * answer finds the session it was made for. One step is written after the other, and one upload sent after the other.
 */
export class SessionArchive {
  /** In the history, once it is there. */
  readonly id = signal<string | undefined>(undefined);
  /** There as soon as `keep` was called, if there is anything to tell. */
  report: SessionReport | undefined;

  /** In the history. Known from the start, so that each version replaces the one before, even if one couldn't be stored. */
  readonly #sessionId = crypto.randomUUID();
  readonly #reportUuid = crypto.randomUUID();
  /** Whoever is signed out in the middle of a training has it in their history when they come back. */
  readonly #userId: number | null;
  #cloudId: number | undefined;
  /** A match is sent with what the AI says of it, or without as soon as that doesn't come. */
  #waitsForAi = false;
  #written: Promise<unknown> = Promise.resolve();
  #sent: Promise<unknown> = Promise.resolve();

  constructor(
    private readonly needs: Needs,
    private readonly knowledgeBase: () => CourseKnowledgeBase | undefined,
  ) {
    this.#userId = needs.user.userId;
  }

  /** Stores what was trained so far: the phone may end the app at any moment. */
  async note(measured: Measured) {
    const report = reportOf(measured, this.needs.lesson, this.knowledgeBase());
    if (report) await this.#write(() => this.#note(report, measured));
  }

  /** Stores the session and sends it. Called once, when it ends, also by leaving the screen. */
  async keep(measured: Measured) {
    const { lesson, takeSnapshot, clock } = this.needs;
    const report = reportOf(measured, lesson, this.knowledgeBase());
    if (!report) return;
    this.report = report;
    // Taken now: the next moment, the video is somewhere else.
    const picture = within(clock, snapshotPatienceMs, guarded('PoseComparison', takeSnapshot));
    await this.#write(async () => {
      await this.#note(report, measured); // The phone may end the app before the picture is there.
      const saved = await this.#save(report, measured, await picture);
      this.id.value = saved?.id;
      if (!saved) showToast(translate('sessionNotSaved'));
      else if (measured.match) this.#waitsForAi = true;
      else this.#send(saved.id);
    });
  }

  /** Adds what the AI replied, or what the phone can tell without it. Resolves with what people are told now. */
  async improve(reply: string | undefined): Promise<Told> {
    const { history } = this.needs;
    const report = this.report!;
    return this.#write(async () => {
      const id = this.id.peek();
      const { speak, shown, ...changes } = report.merge(reply, id ? history.getDetail(id) : undefined);
      const changed = id && (await history.change(id, () => changes));
      if (changed && (changes.aiSummary || this.#waitsForAi)) this.#send(id);
      return { speak, shown };
    });
  }

  /** The page is left: nobody may ask the AI any more. */
  letGo() {
    return this.#write(async () => {
      if (this.#waitsForAi) this.#send(this.id.peek()!);
    });
  }

  /** People can delete it while they read it. */
  get isInHistory() {
    return this.id.value !== undefined && this.needs.history.getDetail(this.id.value) !== undefined;
  }

  /** What the report is opened with; nothing if it couldn't be stored. Waits a while for the classroom's answer. */
  async place(): Promise<{ id: string; cloudId?: number } | undefined> {
    await this.#written;
    if (!this.#cloudId) await within(this.needs.clock, uploadPatienceMs, this.#sent);
    const id = this.id.peek();
    return id === undefined ? undefined : { id, ...(this.#cloudId && { cloudId: this.#cloudId }) };
  }

  async #note(report: SessionReport, measured: Measured) {
    const saved = await this.#save(report, measured);
    const lesson = saved && this.#lessonAs(saved.id);
    if (lesson) this.needs.uploads.note(lesson);
  }

  #save({ rxReport, localSummary, scorePercent }: SessionReport, { report, match }: Measured, snapshot?: Blob) {
    const { lesson, history } = this.needs;
    const session = {
      id: this.#sessionId,
      rxReport: { ...rxReport, reportUuid: this.#reportUuid }, // People may delete it there before the answer is here.
      localSummary,
      snapshot,
      videoTitle: lesson.title,
      videoUrl: lesson.videoUrl || undefined,
      userId: this.#userId,
    };
    return match
      ? history.saveFromPkSummary({ ...session, report, scorePercent })
      : history.saveFromReport({ ...session, report: report! });
  }

  #write<Result>(step: () => Promise<Result>): Promise<Result> {
    const turn = this.#written.then(step);
    this.#written = turn.catch(() => {});
    return turn;
  }

  #send(id: string) {
    this.#waitsForAi = false;
    const lesson = this.#lessonAs(id);
    if (!lesson) return;
    this.#sent = this.needs.uploads.send(lesson).then((cloudId) => (this.#cloudId = cloudId ?? this.#cloudId));
  }

  /** Nothing for lessons outside the courses: the classroom doesn't know them. */
  #lessonAs(id: string): FinishedLesson | undefined {
    const { courseCode, courseTitle, lessonId, lessonTitle, title } = this.needs.lesson;
    if (!courseCode) return undefined;
    return {
      id,
      userId: this.#userId,
      reportUuid: this.#reportUuid,
      courseCode,
      courseTitle: courseTitle ?? title,
      lessonId: lessonId ?? null,
      lessonTitle: lessonTitle ?? title,
    };
  }
}
