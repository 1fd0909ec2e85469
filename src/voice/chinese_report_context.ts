import type { TrainingAnalysisReport } from '../pose/record/training_analysis';
import { jointLabel, type RankedJoint } from './session_weakness';
import { reportContext } from './training_context_builder';

const chineseDimensions: Record<string, string> = {
  score: '综合',
  bestFrame: '最佳帧',
  position: '位置',
  angle: '角度',
  rhythm: '节奏',
  userMotion: '运动幅度',
};
const chineseTrends = { up: '上升', down: '下降', flat: '持平' };

/** The same as `reportContext` in Chinese words, so that the AI doesn't slip English ones into a Chinese report. */
export function reportContextForAi(report: TrainingAnalysisReport, localSummary?: string) {
  const { dimensions, dimensionPercents, scoreTrend, ttsOutput: _, ...rest } = reportContext(report, localSummary);
  const joints = ({ joint, ...figures }: RankedJoint) => ({ ...figures, 关节: jointLabel(joint) });
  return {
    ...rest,
    worstJointsTop5: rest.worstJointsTop5.map(joints),
    bestJointsTop3: rest.bestJointsTop3.map(joints),
    samples: rest.samples.map((sample) => ({
      ...sample,
      joints: sample.joints && renameKeys(sample.joints, jointLabel),
    })),
    维度: renameKeys(dimensions, (key) => chineseDimensions[key]!),
    维度百分: renameKeys(dimensionPercents, (key) => chineseDimensions[key]!),
    分数趋势: chineseTrends[scoreTrend],
  };
}

function renameKeys(map: Record<string, number>, rename: (key: string) => string): Record<string, number> {
  return Object.fromEntries(Object.entries(map).map(([key, value]) => [rename(key), value]));
}
