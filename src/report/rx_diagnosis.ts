import type { CourseKbPrescription } from '../pose/course/course_knowledge_base';
import { regionLabels } from '../voice/session_weakness';
import type { Diagnosis } from './rx_content';
import type { Findings, Level } from './rx_findings';

/** For what comes second. */
export const eased = (level: Level): Level => (level === 'high' ? 'medium' : level);

/**
 * One to three items, each of which was measured. What a course knows of wrong movements is no finding: an arm that was too
 * low tells nothing of a stiff neck.
 */
export function buildLocalDiagnosis({ riskLevel, lowActivity, concerns }: Findings): Diagnosis[] {
  const items: Diagnosis[] = [];
  if (lowActivity) {
    items.push({
      name: '跟练活跃度不足',
      level: riskLevel,
      appearanceImpact: '动作幅度偏小、连贯性不足，体态张力显得松散。',
      healthCrisis: '有效刺激不足时，核心与肩带稳定肌易提前疲劳代偿。',
    });
  }
  if (concerns.has('rhythm')) {
    items.push({
      name: '节奏失配倾向',
      level: eased(riskLevel),
      appearanceImpact: '动作忽快忽慢，整体跟练观感不稳、易显慌乱。',
      healthCrisis: '节奏失控时关节冲击与呼吸紊乱风险上升。',
    });
  }
  for (const region of ['arm', 'leg', 'core'] as const) {
    if (!concerns.has(region)) continue;
    items.push({
      name: `${regionLabels[region]}角度偏差`,
      level: items.some(({ level }) => level === riskLevel) ? eased(riskLevel) : riskLevel,
      appearanceImpact: `${regionLabels[region]}的角度与示范不一致，动作显得不够到位。`,
    });
  }
  if (items.length > 0) return items.slice(0, 3);
  return [
    {
      name: '整体姿态尚可',
      level: 'low',
      appearanceImpact: '体态观感较稳，继续保持肩带下沉与核心收紧。',
      healthCrisis: '低风险；若疲劳后出现代偿，仍需及时降强度对齐。',
    },
  ];
}

export function buildLocalDoctorAdvice(
  { weakest, lowActivity, concerns }: Findings,
  { compensations = [], emergencyFixes = '', dailyPlan = '' }: Partial<CourseKbPrescription> = {},
): string {
  const [first] = compensations;
  if (first) return `下课后按「${first.correct}」做 5 分钟纠正激活，再进入下一组跟练。`;
  if (weakest === 'rhythm') return '针对当前节奏失配，先放慢半拍对齐示范，缩小幅度完成 2 组后再提速。';
  if (lowActivity) return '针对当前活跃度偏低，先对齐镜头与示范轨迹，保证每拍完整到位再加力。';
  const firstAid = firstSentence(emergencyFixes);
  if (firstAid) return firstAid + firstSentence(dailyPlan);
  if (concerns.has('arm')) return '针对当前关节幅度偏差，沉肩收肩胛、缩小开合，课后做 5 分钟肩带稳定激活。';
  if (concerns.size > 0) return '针对当前关节幅度偏差，先缩小幅度对齐示范，每拍到位后再加力。';
  return '保持沉肩收腹与稳定呼吸；下课后做 5 分钟核心与肩带激活，巩固本次跟练质量。';
}

/** `''` if there is none. */
export function firstSentence(text: string): string {
  const sentence = text.split(/[；;。\n]/).find((piece) => piece.trim());
  return sentence ? `${sentence.trim()}。` : text.trim();
}
