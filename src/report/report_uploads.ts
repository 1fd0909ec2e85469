import * as z from 'zod/mini';
import type { RedeemNet } from '../backend/redeem_net';
import { isCutOff, isSettled, type Reply } from '../backend/reply';
import { localDateTime } from '../platform/local_time';
import { guarded, logDebug } from '../platform/log';
import type { StorageService } from '../platform/storage_service';
import { sessionToJson } from '../pose/record/training_session_json';
import type { TrainingSessionDetail } from '../pose/record/training_session_record';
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
});
export type FinishedLesson = z.infer<typeof finishedLesson>;

/**
 * Brings the reports of courses to the classroom. Each is noted on the phone first, and stays noted until the classroom has
 * taken or refused it: a training without a connection is among the person's reports once there is one.
 */
export class ReportUploads {
  /** The classroom has one more, perhaps long after the training. */
  onTaken = () => {};

  #unsent: readonly FinishedLesson[];
  /** By session: what was sent last has to arrive last. */
  readonly #turns = new Map<string, Promise<Reply<number> | undefined>>();

  constructor(
    private readonly history: Pick<TrainingHistoryStore, 'load' | 'change'>,
    private readonly net: Pick<RedeemNet, 'uploadTrainingReport'>,
    private readonly storage: StorageService,
    private readonly user: { readonly userId: number | null },
  ) {
    this.#unsent = storage.getObj('unsent_reports', z.array(finishedLesson)) ?? [];
  }

  /** Leaves it to the next start, should the app be ended before `send` is called. */
  note(lesson: FinishedLesson) {
    this.#save([...this.#unsent.filter(({ id }) => id !== lesson.id), lesson]);
  }

  /** Resolves with the classroom's id of the report, if it has taken it. */
  async send(lesson: FinishedLesson): Promise<number | undefined> {
    this.note(lesson);
    const reply = await this.#inTurn(lesson);
    return reply?.ok ? reply.data : undefined;
  }

  /** For whenever it may work again: the connection is back, or someone has signed in. */
  async sendUnsent() {
    for (const lesson of this.#unsent) {
      const reply = await this.#inTurn(lesson);
      if (reply && isCutOff(reply)) return; // Else each would fail with a message of its own.
    }
  }

  #inTurn(lesson: FinishedLesson) {
    const upload = () => guarded('PoseComparison', () => this.#upload(lesson));
    const turn = (this.#turns.get(lesson.id) ?? Promise.resolve()).then(upload);
    this.#turns.set(lesson.id, turn);
    return turn;
  }

  /** Sends the record as it is by then, so that what was sent last is what is known last. Gives the classroom's id. */
  async #upload(lesson: FinishedLesson): Promise<Reply<number> | undefined> {
    if (!this.#unsent.includes(lesson) || lesson.userId !== this.user.userId) return undefined;
    const detail = await this.history.load(lesson.id);
    const reply = detail && (await this.net.uploadTrainingReport(messageOf(lesson, detail)));
    if (reply?.ok === false) {
      logDebug('PoseComparison', 'cloud report upload failed:', reply.message);
      if (!isSettled(reply)) return reply;
    }
    this.#save(this.#unsent.filter((one) => one !== lesson)); // Also one that was deleted meanwhile.
    if (!reply?.ok) return reply;
    this.onTaken();
    const { id } = reply.data;
    if (typeof id !== 'number' || id < 1) return undefined;
    const cloudId = Math.trunc(id);
    const address = { cloudId, reportUuid: lesson.reportUuid };
    await this.history.change(lesson.id, ({ rxReport }) => ({ rxReport: { ...rxReport, ...address } }));
    return { ok: true, data: cloudId };
  }

  #save(unsent: readonly FinishedLesson[]) {
    this.#unsent = unsent;
    void this.storage.saveObj('unsent_reports', unsent);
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
