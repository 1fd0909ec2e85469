import * as z from 'zod/mini';
import { readableObjects } from '../backend/lenient_fields';
import type { RedeemNet } from '../backend/redeem_net';
import { sessionEnded, type Reply } from '../backend/reply';
import type { Clock } from '../platform/clock';
import { localDateTime } from '../platform/local_time';
import { logDebug } from '../platform/log';
import type { StorageService } from '../platform/storage_service';
import { sessionToJson } from '../pose/record/training_session_json';
import type { TrainingSessionDetail } from '../pose/record/training_session_record';
import { faultyDays, Outbox } from '../stores/outbox';
import type { TrainingHistoryStore } from './training_history_store';

const finishedLesson = z.object({
  /** Of the session in the history */
  id: z.string(),
  /** Who trained */
  userId: z.nullable(z.int()),
  /** A report that is sent again takes the place of the first. */
  reportUuid: z.string(),
  courseCode: z.string(),
  courseTitle: z.string(),
  lessonId: z.nullable(z.int()),
  lessonTitle: z.string(),
  faultyDays,
});
export type FinishedLesson = z.infer<typeof finishedLesson>;

/** Brings the reports of courses to the classroom: a training without a connection is among them once there is one. */
export class ReportUploads {
  /** The classroom has one more, perhaps long after the training. */
  onTaken = () => {};

  readonly #outbox: Outbox<FinishedLesson, number | undefined>;
  /** What was sent last has to arrive last. */
  #answered: Promise<unknown> = Promise.resolve();

  constructor(
    private readonly history: Pick<TrainingHistoryStore, 'find' | 'change'>,
    private readonly net: Pick<RedeemNet, 'uploadTrainingReport'>,
    storage: StorageService,
    private readonly user: { readonly userId: number | null },
    clock: Pick<Clock, 'now'>,
  ) {
    this.#outbox = new Outbox({
      unsent: storage.getObj('unsent_reports', readableObjects(finishedLesson)) ?? [],
      keep: (unsent) => void storage.saveObj('unsent_reports', unsent),
      userId: () => user.userId,
      clock,
      post: (lesson) => {
        const answer = this.#answered.then(() => this.#upload(lesson));
        this.#answered = answer.catch(() => {});
        return answer;
      },
    });
  }

  /** Leaves it to the next start, should the app be ended before `send` is called. */
  note(lesson: FinishedLesson) {
    this.#outbox.note(lesson, ({ id }) => id === lesson.id);
  }

  /** Resolves with the classroom's id of the report, if it has taken it. */
  async send(lesson: FinishedLesson): Promise<number | undefined> {
    this.note(lesson);
    const reply = await this.#outbox.send(lesson);
    return reply?.ok ? reply.data : undefined;
  }

  isUnsent = (id: string) => this.#outbox.unsent.some((lesson) => lesson.id === id);

  /** For whenever it may work again: the connection is back, or someone has signed in. */
  sendUnsent = () => this.#outbox.sendUnsent();

  forget = (userId: number) => this.#outbox.forget(userId);

  /** Sends the record as it is by then, so that what was sent last is what is known last. Gives the classroom's id. */
  async #upload(lesson: FinishedLesson): Promise<Reply<number | undefined>> {
    const detail = await this.history.find(lesson.id);
    if (!detail) return { ok: true, data: undefined }; // Deleted meanwhile.
    if (lesson.userId !== this.user.userId) return sessionEnded(); // It had to wait, and somebody else has signed in.
    const reply = await this.net.uploadTrainingReport(messageOf(lesson, detail));
    if (!reply.ok) {
      logDebug('PoseComparison', 'cloud report upload failed:', reply.message);
      return reply;
    }
    this.onTaken();
    const { id } = reply.data;
    if (typeof id !== 'number' || id < 1) return { ok: true, data: undefined };
    const cloudId = Math.trunc(id);
    const { reportUuid } = lesson;
    await this.history.change(lesson.id, ({ rxReport }) => ({ rxReport: { ...rxReport, cloudId, reportUuid } }));
    return { ok: true, data: cloudId };
  }
}

function messageOf(lesson: FinishedLesson, detail: TrainingSessionDetail) {
  const { reportUuid, courseCode, courseTitle, lessonId, lessonTitle } = lesson;
  const { scorePercent, durationSec, startedAt, endedAt, localSummary, aiSummary, rxReport } = detail;
  return {
    reportUuid,
    courseCode,
    courseTitle,
    lessonId,
    lessonTitle,
    scorePercent,
    durationSec,
    startedAt: localDateTime(startedAt),
    endedAt: localDateTime(endedAt),
    localSummary,
    aiSummary: aiSummary ?? null,
    rxReport: rxReport ?? null,
    segments: { v: 1, session: sessionToJson(detail) },
  };
}
