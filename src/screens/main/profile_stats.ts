import { when, type ReportSummary } from '../../backend/redeem_reports';
import { postureCourseCode } from '../../detection/posture_baseline';
import { addDays, localDay, mondayOf } from '../../platform/local_time';
import { mean, sum } from '../../platform/numbers';
import { roundHalfAway } from '../../platform/rounding';
import { axesOf } from '../../report/training_settlement';

export type ProfileStats = ReturnType<typeof profileStats>;

type Axes = ReadonlyMap<string, number>;

/** What someone's training reports add up to, and their last two weeks beside each other. */
export function profileStats(reports: readonly ReportSummary[], now: number) {
  const trainings = reports.filter(({ courseCode }) => courseCode !== postureCourseCode);
  const times = trainings.map(when);
  const scores = trainings.map(({ scorePercent }) => scorePercent).filter((score) => score > 0);
  const kcal = trainings.map((report) => report.kcal ?? 0).filter((value) => value > 0);

  const weekStart = mondayOf(now);
  const meanAxesOfWeek = (monday: number) => {
    const nextMonday = addDays(monday, 7);
    const isInWeek = (time: number | undefined) => time !== undefined && monday <= time && time < nextMonday;
    return meanAxes(trainings.filter((_, index) => isInWeek(times[index])).map(storedAxes));
  };
  return {
    trainingDays: new Set(times.filter((time) => time !== undefined).map(localDay)).size,
    totalKcal: kcal.length > 0 ? sum(kcal) : undefined,
    avgScore: scores.length > 0 ? roundHalfAway(mean(scores)) : undefined,
    thisWeek: meanAxesOfWeek(weekStart),
    lastWeek: meanAxesOfWeek(addDays(weekStart, -7)),
    weekStart,
  };
}

export const hasWeekCompare = ({ thisWeek, lastWeek }: ProfileStats) => thisWeek.size > 0 && lastWeek.size > 0;

function storedAxes({ axesJson }: ReportSummary): Axes {
  try {
    return axesOf({ axes: JSON.parse(axesJson || '[]') });
  } catch {
    return new Map(); // The report still counts for everything else.
  }
}

/** Of each axis over the reports that have it */
function meanAxes(all: readonly Axes[]): Axes {
  const keys = new Set(all.flatMap((axes) => [...axes.keys()]));
  return new Map(
    Array.from(keys, (key) => [key, roundHalfAway(mean(all.flatMap((axes) => axes.get(key) ?? [])))] as const),
  );
}
