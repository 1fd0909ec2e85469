import type { CourseKbCompensation, CourseKbPrescription } from '../pose/course/course_knowledge_base';
import type { Diagnosis } from './rx_content';
import type { Findings, Level } from './rx_findings';

type Compensations = readonly CourseKbCompensation[];

/** For what comes second. */
export const eased = (level: Level): Level => (level === 'high' ? 'medium' : level);

const trunkImpact = '核心力竭后腰代偿，腹部易显假性前凸。';
const legImpact = '下肢力线偏斜，站姿与步态观感不稳。';
const limbImpact = '相关肌群代偿发力，体态对称性与线条观感下降。';

function impactOf({ name, sites }: CourseKbCompensation) {
  if (/骨盆|腰|核心/.test(name + sites)) return trunkImpact;
  return /膝|髋/.test(name + sites) ? legImpact : limbImpact;
}

const strainOf = (sites = '') => `长期代偿易加重${sites || '相关关节'}负荷，需尽早纠正发力模式。`;

/** One to three items: the compensations that fit, or else what the findings tell by themselves. */
export function buildLocalDiagnosis(findings: Findings, compensations: Compensations = []): Diagnosis[] {
  const { riskLevel } = findings;
  if (compensations.length === 0) return diagnoseFindings(findings).slice(0, 3);
  return compensations.slice(0, 3).map((compensation, index) => ({
    name: compensation.name,
    level: index === 0 ? riskLevel : eased(riskLevel),
    appearanceImpact: impactOf(compensation),
    healthCrisis: strainOf(compensation.sites),
  }));
}

function diagnoseFindings({ riskLevel, lowActivity, concerns }: Findings): Diagnosis[] {
  const items: Diagnosis[] = [];
  if (lowActivity) {
    items.push({
      name: '跟练活跃度不足',
      level: riskLevel === 'low' ? 'medium' : riskLevel,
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
  if (concerns.has('arm')) {
    items.push({ name: '手臂幅度偏差', level: riskLevel, appearanceImpact: limbImpact, healthCrisis: strainOf() });
  }
  if (concerns.has('leg')) {
    items.push({ name: '腿部幅度偏差', level: riskLevel, appearanceImpact: legImpact, healthCrisis: strainOf() });
  }
  if (concerns.has('core')) {
    items.push({
      name: '骨盆与核心控制风险',
      level: eased(riskLevel),
      appearanceImpact: trunkImpact,
      healthCrisis: '骨盆前倾倾向会加重腰椎压力，需及时收腹回正。',
    });
  }
  if (items.length > 0) return items;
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
  compensations: Compensations = [],
  { emergencyFixes = '', dailyPlan = '' }: Partial<CourseKbPrescription> = {},
): string {
  const [first] = compensations;
  if (first) {
    return `针对当前${first.name}发力模式，下课后按「${first.correct}」做 5 分钟纠正激活，再进入下一组跟练。`;
  }
  const firstAid = concerns.size > 0 && firstSentence(emergencyFixes); // Nobody who did well is told to stop.
  if (firstAid) return firstAid + firstSentence(dailyPlan);
  if (weakest === 'rhythm') return '针对当前节奏失配，先放慢半拍对齐示范，缩小幅度完成 2 组后再提速。';
  if (weakest === 'angle') return '针对当前关节幅度偏差，沉肩收肩胛、缩小开合，课后做 5 分钟肩带稳定激活。';
  if (lowActivity) return '针对当前活跃度偏低，先对齐镜头与示范轨迹，保证每拍完整到位再加力。';
  return '保持沉肩收腹与稳定呼吸；下课后做 5 分钟核心与肩带激活，巩固本次跟练质量。';
}

/** `''` if there is none. */
export function firstSentence(text: string): string {
  const sentence = text.split(/[；;。\n]/).find((piece) => piece.trim());
  return sentence ? `${sentence.trim()}。` : text.trim();
}
