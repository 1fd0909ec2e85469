import { when, type ReportSummary } from '../../backend/redeem_reports';
import { addDays, localDay, mondayOf } from '../../platform/local_time';
import { sum } from '../../platform/numbers';
import { roundHalfAway } from '../../platform/rounding';

/** How much someone has trained, by their reports: this week, today and in all. */
export function trainingFigures(reports: readonly ReportSummary[], now: number) {
  const monday = mondayOf(now);
  const nextMonday = addDays(monday, 7);
  const timed = reports.map((report) => ({ report, time: when(report) })).filter(({ time }) => time !== undefined);
  const today = timed.filter(({ time }) => localDay(time!) === localDay(now)).map(({ report }) => report);
  const kcal = today.map((report) => report.kcal).filter((value) => value !== null);
  return {
    weekReportCount: timed.filter(({ time }) => monday <= time! && time! < nextMonday).length,
    totalReportCount: reports.length,
    todayTrainingMinutes:
      today.length > 0 ? roundHalfAway(sum(today.map((report) => report.durationSec)) / 60) : undefined,
    todayTrainingKcal: kcal.length > 0 ? roundHalfAway(sum(kcal)) : undefined,
  };
}
