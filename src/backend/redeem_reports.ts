import * as z from 'zod/mini';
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

/** Digits count seconds since 1970 up to this, milliseconds above it. */
const lastSecond = 20_000_000_000;

function readMoment(value: string | null) {
  if (!value) return undefined;
  const time = parseTime(value);
  if (time !== undefined || !/^[+-]?\d+$/.test(value)) return time;
  return Number(value) > lastSecond ? Number(value) : Number(value) * 1000;
}

/** When the training was, in milliseconds since 1970 */
export const when = (report: RxTrainingReportItem) =>
  readMoment(report.startedAt) ?? readMoment(report.created) ?? readMoment(report.endedAt);

export const displayTitle = (report: RxTrainingReportItem) =>
  report.lessonTitle.trim() || report.courseTitle.trim() || report.courseCode;
