import { computed, signal } from '@preact/signals';
import * as z from 'zod/mini';
import type { RedeemNet } from '../backend/redeem_net';
import {
  reportSummary,
  unreadableReport,
  when,
  type ReportSummary,
  type UnreadableReport,
} from '../backend/redeem_reports';
import { sessionEnded, type Reply } from '../backend/reply';
import type { Files } from '../platform/files';
import { attempt, guarded } from '../platform/log';
import { caughtUp } from './caught_up';
import type { UserStore } from './user_store';

type Rows = readonly (ReportSummary | UnreadableReport)[];

const storedRows = z.array(z.union([unreadableReport, reportSummary]));
const isReadable = (row: Rows[number]): row is ReportSummary => !('isUnreadable' in row);
const fileOf = (userId: number) => `classroom_reports/${userId}.json`;

/**
 * All reports that the classroom has of whoever is signed in, newest first. The phone keeps them: after the first time,
 * only what has changed is loaded.
 */
export class ClassroomReports {
  readonly #known = signal<{ userId: number | null; rows: Rows }>();
  /** In this run. A load under way may still bring them. */
  readonly #deleted = new Set<number>();
  #last: Promise<unknown> = Promise.resolve();
  #next?: Promise<Reply<readonly ReportSummary[]>> | undefined;

  /** Undefined until it is known */
  readonly all = computed<readonly ReportSummary[] | undefined>(() => {
    const known = this.#known.value;
    if (known?.userId !== this.user.userId) return undefined;
    // They come in the order in which they arrived there. Without a connection, that was long after the training.
    const timed = known.rows.filter(isReadable).map((report) => ({ report, time: when(report) ?? 0 }));
    return timed.sort((a, b) => b.time - a.time).map(({ report }) => report);
  });

  constructor(
    private readonly net: Pick<RedeemNet, 'trainingReportList' | 'deleteTrainingReport'>,
    private readonly files: Files,
    private readonly user: Pick<UserStore, 'userId' | 'isGuestOrUnavailable'>,
  ) {}

  /** Whoever asks during a load may know of something newer: they share the next one. */
  load = () => {
    this.#next ??= this.#last.then(() => {
      this.#next = undefined;
      const load = this.#load();
      this.#last = load.catch(() => {});
      return load;
    });
    return this.#next;
  };

  async delete(id: number): Promise<Reply<unknown>> {
    const reply = await this.net.deleteTrainingReport(id);
    const known = this.#known.peek();
    if (reply.ok && known) {
      this.#deleted.add(id);
      await this.#keep(known.userId, known.rows);
    }
    return reply;
  }

  /** For a person who deletes their account */
  async forget(userId: number) {
    await this.#last;
    await guarded('classroom reports', () => this.files.remove(fileOf(userId)));
  }

  async #load(): Promise<Reply<readonly ReportSummary[]>> {
    const { userId, isGuestOrUnavailable } = this.user;
    if (this.#known.peek()?.userId !== userId) {
      const stored = isGuestOrUnavailable ? [] : await this.#read(userId!);
      this.#known.value = stored && { userId, rows: stored };
    }
    if (isGuestOrUnavailable) return { ok: true, data: [] };

    const known = this.#known.peek()?.rows ?? [];
    const reply = await caughtUp(known, (pageNo, pageSize) => this.net.trainingReportList({ pageNo, pageSize }));
    if (!reply.ok) return reply;
    if (this.user.userId !== userId) return sessionEnded();
    await this.#keep(userId!, reply.data);
    return { ok: true, data: this.all.peek()! };
  }

  async #keep(userId: number | null, rows: Rows) {
    const kept = rows.filter(({ id }) => !this.#deleted.has(id));
    const text = JSON.stringify(kept);
    if (text === JSON.stringify(this.#known.peek()?.rows)) return; // Pages would draw all their cards again.
    this.#known.value = { userId, rows: kept };
    await guarded('classroom reports', () => this.files.write(fileOf(userId!), new Blob([text])));
  }

  async #read(userId: number): Promise<Rows | undefined> {
    const text = await guarded('classroom reports', async () => (await this.files.read(fileOf(userId)))?.text());
    return text ? attempt('classroom reports', () => z.parse(storedRows, JSON.parse(text))) : undefined;
  }
}
