import * as z from 'zod/mini';
import { decodeJsonMap } from '../platform/json_fields';
import { parseTime } from '../platform/local_time';
import { integer, integerOrNull, text, textOrNull } from './lenient_fields';

/** A training report that was uploaded. Lists leave out the big texts. */
export const rxTrainingReportItem = z.object({
  id: integer,
  /** The id that the phone gave it */
  reportUuid: text,
  courseCode: text,
  lessonId: integer,
  lessonTitle: text,
  courseTitle: text,
  scorePercent: integer,
  durationSec: integer,
  startedAt: textOrNull,
  endedAt: textOrNull,
  localSummary: text,
  aiSummary: text,
  rxReportJson: textOrNull,
  segmentsJson: textOrNull,
  created: textOrNull,
  kcal: integerOrNull,
  /** The scores of the radar, as JSON */
  axesJson: textOrNull,
});
export type RxTrainingReportItem = z.infer<typeof rxTrainingReportItem>;

/** What lists and totals are made of. Without its texts, a thousand of them fit on every phone. */
export const reportSummary = z.omit(rxTrainingReportItem, {
  localSummary: true,
  aiSummary: true,
  rxReportJson: true,
  segmentsJson: true,
});
export type ReportSummary = z.infer<typeof reportSummary>;

/** Stands in a list for a row that can't be read: without it, the next page would seem to begin elsewhere. */
export const unreadableReport = z.object({ id: integer, isUnreadable: z.literal(true) });
export type UnreadableReport = z.infer<typeof unreadableReport>;

export const summaryOf = (report: RxTrainingReportItem): ReportSummary =>
  z.parse(reportSummary, { ...report, kcal: report.kcal ?? storedKcal(report.rxReportJson) });

/** Older reports tell it only inside the text that the coach's advice came from. */
function storedKcal(rxReportJson: string | null) {
  const { kcal, calorie, calories } = decodeJsonMap(rxReportJson) ?? {};
  return [kcal, calorie, calories].find((value) => typeof value === 'number') ?? null;
}

/** Digits count seconds since 1970 up to this, milliseconds above it. */
const lastSecond = 20_000_000_000;

function readMoment(value: string | null) {
  if (!value) return undefined;
  const time = parseTime(value);
  if (time !== undefined || !/^[+-]?\d+$/.test(value)) return time;
  return Number(value) > lastSecond ? Number(value) : Number(value) * 1000;
}

/** When the training was, in milliseconds since 1970 */
export const when = (report: ReportSummary) =>
  readMoment(report.startedAt) ?? readMoment(report.created) ?? readMoment(report.endedAt);

export const displayTitle = (report: ReportSummary) =>
  report.lessonTitle.trim() || report.courseTitle.trim() || report.courseCode;
