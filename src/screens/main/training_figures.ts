import { when, type RxTrainingReportItem } from '../../backend/redeem_reports';
import { decodeJsonMap } from '../../platform/json_fields';
import { addDays, localDay, mondayOf } from '../../platform/local_time';
import { sum } from '../../platform/numbers';
import { roundHalfAway } from '../../platform/rounding';
import type { RxReport } from '../../pose/record/rx_report';

/** How much someone has trained, by their reports: this week, today and in all. */
export function trainingFigures(reports: readonly RxTrainingReportItem[], now: number) {
  const monday = mondayOf(now);
  const nextMonday = addDays(monday, 7);
  const timed = reports.map((report) => ({ report, time: when(report) })).filter(({ time }) => time !== undefined);
  const today = timed.filter(({ time }) => localDay(time!) === localDay(now)).map(({ report }) => report);
  const kcal = today.map(kcalOf).filter((value) => value !== undefined);
  return {
    weekReportCount: timed.filter(({ time }) => monday <= time! && time! < nextMonday).length,
    totalReportCount: reports.length,
    todayTrainingMinutes:
      today.length > 0 ? roundHalfAway(sum(today.map((report) => report.durationSec)) / 60) : undefined,
    todayTrainingKcal: kcal.length > 0 ? roundHalfAway(sum(kcal)) : undefined,
  };
}

/** Older reports tell it only inside the text that the coach's advice came from. */
function kcalOf({ kcal, rxReportJson }: RxTrainingReportItem): number | undefined {
  if (kcal !== null) return kcal;
  const report: RxReport = decodeJsonMap(rxReportJson) ?? {};
  return [report.kcal, report.calorie, report.calories].find((value) => typeof value === 'number');
}
