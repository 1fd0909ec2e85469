import { mapsIn, withoutMissing } from '../platform/json_fields';
import { mean } from '../platform/numbers';
import { percent, roundHalfAway } from '../platform/rounding';
import { weakestJoint } from '../pose/record/joint_sums';
import type { RxReport } from '../pose/record/rx_report';
import type { TrainingAnalysisReport } from '../pose/record/training_analysis';
import { axes, sessionSamples } from './settlement_axes';

/** A step of the course, in milliseconds of the reference video. */
interface ActionStep {
  readonly name: string;
  readonly startMs: number;
  readonly endMs: number;
}

/** How one step of the course went. */
export interface ActionGroup extends ActionStep {
  /** Counts from 1. */
  readonly setNo: number;
  /** 0..100 */
  readonly score: number;
  readonly problem: boolean;
  readonly weakRegion?: string | undefined;
  readonly weakJoint?: string | undefined;
}

/** The figures of a finished session, to be merged into its report. */
export function build(session: {
  report: TrainingAnalysisReport;
  /** Missing if nothing is known about the course. */
  actionSteps?: readonly ActionStep[] | undefined;
  courseCode?: string | undefined;
  kcal?: number | undefined;
  lessonId?: unknown;
}): RxReport {
  const { report, actionSteps = [], courseCode, kcal, lessonId } = session;
  const samples = sessionSamples(report);
  const actionGroups = buildActionGroups(report, actionSteps);
  return withoutMissing({
    axes: axes(report),
    worstFrame: report.worstFrame,
    kcal: kcal && kcal > 0 ? kcal : undefined,
    matchPercent: samples.length > 0 ? percent(mean(samples.map((sample) => sample.bestFrameSimilarity))) : undefined,
    courseCode: courseCode || undefined,
    lessonId: lessonId ?? undefined,
    actionGroups: actionGroups.length > 0 ? actionGroups : undefined,
  } satisfies RxReport);
}

/** The axes of a stored report: key → score. */
export function axesOf(rxReport: RxReport | undefined): Map<string, number> {
  return new Map(
    mapsIn(rxReport?.axes).flatMap(({ key, score }) =>
      typeof key === 'string' && typeof score === 'number' ? [[key, roundHalfAway(score)]] : [],
    ),
  );
}

/** Leaves out the steps of which too little was recorded. */
function buildActionGroups(report: TrainingAnalysisReport, steps: readonly ActionStep[]): ActionGroup[] {
  const samples = sessionSamples(report);
  const jointSums = report.segments.flatMap((segment) => segment.jointSums);
  const scoreOf = (some: typeof samples) => percent(mean(some.map((sample) => sample.similarityScore)));
  const sessionScore = scoreOf(samples);

  const groups: ActionGroup[] = [];
  for (const { name, startMs, endMs } of steps) {
    const isWithin = ({ videoTimeMs }: { videoTimeMs: number }) => videoTimeMs >= startMs && videoTimeMs < endMs;
    const ofStep = samples.filter(isWithin);
    if (ofStep.length < 3) continue;

    const score = scoreOf(ofStep);
    const problem = score < 70 || score <= sessionScore - 8;
    const weakest = weakestJoint(jointSums.filter(isWithin));
    const weakness = weakest && { weakRegion: regionOf(weakest.joint), weakJoint: weakest.joint };
    groups.push({ setNo: groups.length + 1, name, startMs, endMs, score, problem, ...weakness });
  }
  return groups;
}

/** As people call it; the texts are stored. */
const regions: [RegExp, string][] = [
  [/wrist/i, '手部'],
  [/shoulder/i, '肩部'],
  [/elbow/i, '手臂'],
  [/hip/i, '髋部'],
  [/knee|ankle/i, '腿部'],
];

function regionOf(joint: string): string {
  return regions.find(([pattern]) => pattern.test(joint))?.[1] ?? '躯干';
}
