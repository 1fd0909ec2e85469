import * as z from 'zod/mini';
import { translate, type MessageKey } from '../l10n/translate';
import { textIn } from '../platform/json_fields';
import { logError } from '../platform/log';
import { anyObject, field, objectOrNull, readableObjects, truth } from './lenient_fields';
import { courseBundle, rxDiscoverData, rxOptItem } from './redeem_catalogue';
import { rxCourseItem } from './redeem_courses';
import { rxPlan } from './redeem_plans';
import { rxTrainingReportItem, summaryOf, type ReportSummary, type UnreadableReport } from './redeem_reports';
import { unreadable, type Reply } from './reply';
import { shortLimit, type RestClient } from './rest_client';

/** Narrows the courses. Several values of one kind are joined by commas; empty ones don't count. */
export type CourseFilter = Partial<
  Record<'categoryId' | 'durationBucket' | 'level' | 'bodyPart' | 'brand' | 'equipment', string>
>;

export type LeaderboardMetric = 'kcal' | 'sessions' | 'avgScore' | 'duration';

const courses = readableObjects(rxCourseItem);

function readSummary(row: unknown): ReportSummary | UnreadableReport {
  const report = z.safeParse(rxTrainingReportItem, row);
  if (report.success) return summaryOf(report.data);
  const { id } = z.parse(anyObject, row);
  return { id: typeof id === 'number' ? id : 0, isUnreadable: true };
}

const reportRows = z.pipe(
  field((value): unknown[] => (Array.isArray(value) ? value : [])),
  z.array(field(readSummary)),
);
const favourite = z.pipe(
  anyObject,
  z.transform(({ favorited }) => z.parse(truth, favorited)),
);

/** The classroom. Its replies come in the same envelope as all others, but 200 is a success here too. */
export class RedeemNet {
  constructor(private readonly client: RestClient) {}

  discover = () => this.#get('discover', z.pipe(anyObject, rxDiscoverData));
  bundles = () => this.#get('bundles', readableObjects(courseBundle));
  opts = () => this.#get('opts', readableObjects(rxOptItem));

  courses(filter: CourseFilter = {}) {
    const filled = Object.entries(filter).filter(([, value]) => value);
    return this.#get('courses', courses, Object.fromEntries(filled));
  }
  detail = (courseCode: string) => this.#get('detail', objectOrNull(rxCourseItem), { courseCode });
  /** The courses that the backend counts as the person's own */
  mine = () => this.#get('mine', courses);
  favorites = () => this.#get('favorite', courses);

  /** Answers whether the course is a favourite now. */
  async toggleFavorite(courseCode: string): Promise<Reply<boolean>> {
    const reply = await this.client.send({ method: 'POST', path: 'appRedeem/favorite', body: { courseCode } });
    return read(reply, favourite, { accepted: [0], refusal: 'favouriteFailed' }); // 200 is a failure here.
  }

  plans = () => this.#get('plans', readableObjects(rxPlan));
  planDetail = (planId: number) => this.#get('plan/detail', objectOrNull(rxPlan), { planId });
  joinPlan = (planId: number) => this.#post('plan/join', z.unknown(), { planId });
  checkinPlan = (planId: number, dayNo: number) => this.#post('plan/checkin', z.unknown(), { planId, dayNo });

  /** Newest first. Whatever needs the reports waits for the same load. */
  trainingReportList = (page: { pageNo: number; pageSize: number }) =>
    this.#get('trainingReport/list', reportRows, page, shortLimit());
  trainingReportDetail = (id: number) => this.#get('trainingReport/detail', objectOrNull(rxTrainingReportItem), { id });
  /** Answers with the report's `id` on the backend. */
  uploadTrainingReport = (report: object) => this.#post('trainingReport/upload', anyObject, report);
  deleteTrainingReport = (id: number) => this.#post('trainingReport/delete', z.unknown(), { id });
  /** Answers with the `ticket` and `path` of a page that shows the report to others for a while. */
  createReportClaimTicket = (reportId: number) => this.#post('trainingReport/claimTicket', anyObject, { reportId });

  trainingLeaderboard = (days: number, metric: LeaderboardMetric) =>
    this.#get('trainingReport/leaderboard', readableObjects(anyObject), { days, limit: 50, metric });

  async #get<T>(path: string, schema: z.ZodMiniType<T>, query?: Record<string, string | number>, signal?: AbortSignal) {
    return read(await this.client.send({ path: `appRedeem/${path}`, query, signal }), schema);
  }

  async #post<T>(path: string, schema: z.ZodMiniType<T>, body: object) {
    return read(await this.client.send({ method: 'POST', path: `appRedeem/${path}`, body }), schema);
  }
}

interface Judgement {
  accepted: readonly unknown[];
  /** What to say of a refusal without a message */
  refusal: MessageKey;
}

function read<T>(
  reply: Reply<unknown>,
  schema: z.ZodMiniType<T>,
  { accepted, refusal }: Judgement = { accepted: [0, 200], refusal: 'requestRefused' },
): Reply<T> {
  if (!reply.ok) return reply;
  const { code, msg, data } = z.parse(anyObject, reply.data);
  if (!accepted.includes(code)) {
    const message = textIn(msg) || translate(refusal);
    // A page in the place of the answer, as of a server at rest, has no code: nothing was refused.
    return { ok: false, why: code === undefined ? 'unreadable' : 'refused', message, code: Number(code ?? -1) };
  }
  const record = z.safeParse(schema, data);
  if (record.success) return { ok: true, data: record.data };
  logError('classroom reply', record.error);
  return unreadable();
}
