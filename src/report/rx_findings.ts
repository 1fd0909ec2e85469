import type { JsonMap } from '../platform/json_fields';
import { percent } from '../platform/rounding';
import type { SampleAverages, TrainingAnalysisReport } from '../pose/record/training_analysis';
import type { TrainingSessionDetail } from '../pose/record/training_session_record';
import {
  type Dimension,
  dimensionAverages,
  jointLabel,
  type Region,
  regionLabels,
  regionsOfJoint,
  weakestDimension,
} from '../voice/session_weakness';
import { reportContext } from '../voice/training_context_builder';
import { isLowActivity } from './local_coaching_advice';

export type Level = 'high' | 'medium' | 'low';

/** Where a session needs attention: on the body, in its timing, or because the person hardly moved. */
export type Concern = Region | 'rhythm' | 'activity';

/** What a session comes to. Everything that its report says is chosen by this. */
export interface Findings {
  /** 0..100 */
  readonly scorePercent: number;
  /** Missing if even that is excellent, or the person hardly moved. */
  readonly weakest: Dimension | undefined;
  /** As the AI reads it. */
  readonly weakestLabel: string;
  readonly lowActivity: boolean;
  /** 0..100 */
  readonly activePercent: number;
  readonly riskLevel: Level;
  readonly concerns: ReadonlySet<Concern>;
  /** As people call them, the worst first. */
  readonly worstJoints: readonly string[];
  /** The best and the worst segment; missing if only the record of the session is left. */
  readonly highlightSegments?: object | undefined;
}

/**
 * How many degrees a joint is off on average before it is worth a word. Some joint is always the worst: whoever follows
 * perfectly is still a few degrees off, and would be warned of bad posture.
 */
const weakFromDeg = 15;
/** Beside a coach whose arms are straight, people hold their elbows some 20 degrees bent, and follow excellently. */
const weakInExcellentFromDeg = 25;
/** In the same way some dimension is always the weakest. From here on it is excellent all the same, as is the whole. */
const excellentFrom = 0.9;

const weakestLabels: Record<Dimension, string> = {
  angle: '关节角度',
  position: '身体位置',
  rhythm: '节奏',
  bestFrame: '最佳帧相似度',
};
const concernLabels: Record<Concern, string> = { ...regionLabels, core: '核心', rhythm: '节奏', activity: '活跃度' };
const riskLabels: Record<Level, string> = { high: '高风险', medium: '中等风险', low: '低风险' };

export function buildFindings(report: TrainingAnalysisReport): Findings {
  const context = reportContext(report);
  const fromDeg = isExcellent(context.scorePercent) ? weakInExcellentFromDeg : weakFromDeg;
  // As in the summary. Whoever trains with one arm moves less than the coach, but doesn't stand there.
  const lowActivity = isLowActivity(report.samples);
  const weakJoints = lowActivity
    ? [] // Whoever stands there has all joints off. That tells nothing about how they move.
    : context.worstJointsTop5.filter((joint) => joint.absAvgDeltaDeg >= fromDeg);
  const joints = weakJoints.map(({ joint }) => joint);
  return {
    ...judge(report, {
      scorePercent: context.scorePercent,
      weakest: context.weakestDimensionKey,
      regions: joints.flatMap(regionsOfJoint),
      lowActivity,
    }),
    weakestLabel: context.weakestRegion ? context.weakestDimension : weakestLabels[context.weakestDimensionKey],
    worstJoints: joints.map(jointLabel),
    highlightSegments: context.highlightSegments,
  };
}

/** Poorer: a record keeps no more than the averages. */
export function buildFindingsFromDetail(detail: TrainingSessionDetail): Findings {
  const weakest = weakestDimension(detail, ['bestFrame', 'position', 'angle', 'rhythm']);
  return {
    ...judge(detail, {
      scorePercent: detail.scorePercent,
      weakest,
      regions: [],
      lowActivity: detail.activeRatio < 0.3,
    }),
    weakestLabel: weakestLabels[weakest],
    worstJoints: [],
  };
}

interface Judged {
  scorePercent: number;
  weakest: Dimension;
  /** Where joints were off. */
  regions: readonly Region[];
  lowActivity: boolean;
}

const isExcellent = (scorePercent: number) => scorePercent >= excellentFrom * 100;

function judge(averages: SampleAverages, seen: Judged) {
  const { scorePercent, lowActivity } = seen;
  const concerns = new Set<Concern>(seen.regions);
  const saysNothing =
    lowActivity || isExcellent(scorePercent) || dimensionAverages(averages)[seen.weakest] >= excellentFrom;
  const weakest = saysNothing ? undefined : seen.weakest;
  const regionCount = concerns.size;
  if (weakest === 'rhythm') concerns.add('rhythm');
  if (lowActivity) concerns.add('activity');
  // Not by the score: a low one harms nobody, and whoever trains with one arm is at no high risk.
  const riskLevel: Level = regionCount >= 3 ? 'high' : concerns.size > 0 ? 'medium' : 'low';
  const activePercent = percent(averages.activeRatio);
  return { scorePercent, weakest, lowActivity, activePercent, riskLevel, concerns };
}

/** For the AI. */
export function findingsToJson(findings: Findings): JsonMap {
  const { scorePercent, weakestLabel, lowActivity, activePercent, riskLevel, concerns, worstJoints } = findings;
  return {
    scorePercent,
    weakestDimension: weakestLabel,
    lowActivity,
    activePercent,
    riskLevel: riskLabels[riskLevel],
    regions: [...concerns].map((concern) => concernLabels[concern]),
    worstJoints,
    highlightSegments: findings.highlightSegments,
    evidenceNotes: [
      `整段展示分约 ${scorePercent}`,
      `最弱维度 ${weakestLabel}`,
      ...(lowActivity ? ['活跃度偏低'] : []),
      ...(worstJoints.length > 0 ? [`偏差关节 ${worstJoints.slice(0, 3).join('、')}`] : []),
    ],
  };
}
