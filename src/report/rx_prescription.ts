import { sum } from '../platform/numbers';
import type {
  CourseKbCompensation,
  CourseKbPrescription,
  CourseKnowledgeBase,
} from '../pose/course/course_knowledge_base';
import { parseDiagnosisList, type Hotspot } from './rx_content';
import { buildLocalDiagnosis, buildLocalDoctorAdvice, eased, firstSentence } from './rx_diagnosis';
import type { Concern, Findings } from './rx_findings';

/** Limbs in the order in which they are diagnosed. A shoulder is only known by the arm that was off. */
const keywords: { concerns: Concern[]; words: RegExp; points: number }[] = [
  { concerns: ['arm'], words: /手臂|举/, points: 4 },
  { concerns: ['hip', 'leg'], words: /膝|髋|腿/, points: 3 },
  { concerns: ['spine', 'core'], words: /躯干|腰|核心|骨盆|竖脊/, points: 2 },
  { concerns: ['shoulder'], words: /颈|肩|斜方/, points: 1 },
];

/** The compensations that fit what was found, at most three. */
export function matchCompensations(
  compensations: readonly CourseKbCompensation[],
  found: ReadonlySet<Concern>,
): readonly CourseKbCompensation[] {
  const wanted = keywords.filter(({ concerns }) => concerns.some((concern) => found.has(concern)));
  return compensations
    .map((compensation) => {
      // Not by what corrects it: against a stiff neck, people are told to lower their arms.
      const text = compensation.name + compensation.sites;
      const points = wanted.map((one) => (one.words.test(text) ? one.points : 0));
      return { compensation, score: sum(points) };
    })
    .filter(({ score }) => score > 0)
    .sort((a, b) => b.score - a.score)
    .slice(0, 3)
    .map(({ compensation }) => compensation);
}

/** What bears on the session. Risks and first aid are for those who did something wrong. */
function prescriptionFor({ concerns }: Findings, { prescription }: CourseKnowledgeBase): CourseKbPrescription {
  const compensations = matchCompensations(prescription.compensations, concerns);
  const withoutFaults = concerns.size === 0 && { shortRisks: '', emergencyFixes: '' };
  return { ...prescription, compensations, ...withoutFaults };
}

/** What the app itself finds, and advises with what the course knows. */
export function localDiagnosis(findings: Findings, knowledgeBase: CourseKnowledgeBase | undefined) {
  const prescription = knowledgeBase && prescriptionFor(findings, knowledgeBase);
  return {
    diagnosis: buildLocalDiagnosis(findings),
    doctorAdvice: buildLocalDoctorAdvice(findings, prescription),
  };
}

/** What a course's knowledge base has to say about a session, under the keys of its report. */
export function buildKbPrescriptionContent(findings: Findings, knowledgeBase: CourseKnowledgeBase, localSummary = '') {
  const prescription = prescriptionFor(findings, knowledgeBase);
  const { compensations } = prescription;
  const [first] = compensations;
  const diagnosis = buildLocalDiagnosis(findings);
  const dailyPlan = prescription.dailyPlan.trim();
  const shortRisks = prescription.shortRisks.trim();
  return {
    diagnosis,
    doctorAdvice: buildLocalDoctorAdvice(findings, prescription),
    hotspots: hotspotsFromDiagnosis(diagnosis),
    rx: {
      emergency: first
        ? `先暂停一轮：${first.correct}。`
        : firstSentence(prescription.emergencyFixes) || localSummary.trim() || '先放慢节奏，收紧核心，肩带下沉再继续。',
      dailyCourse: dailyCourseFor(findings, prescription.courseRecommend.trim(), first),
      hardware:
        prescription.hardwareRecommend.trim() || prescription.gearRecommend.trim() || '保持正确阻力与呼吸节奏即可。',
    },
    ...(dailyPlan && { dailyPlan }),
    ...(shortRisks && { shortRisks }),
    ...(first && {
      prescriptionCompensations: compensations,
      matchedCompensationNames: compensations.map(({ name }) => name),
    }),
  };
}

function dailyCourseFor({ weakest }: Findings, recommended: string, first: CourseKbCompensation | undefined): string {
  const course = recommended || '按本课建议巩固站姿稳定与上下肢协调。';
  if (weakest === 'rhythm') return `下节先对齐示范节奏，再${course}`;
  return weakest === 'angle' && first ? `下节重点练「${first.correct}」，${course}` : course;
}

/** Exactly one, for what is known without the joints. */
export function fallbackHotspots({ riskLevel, weakest, lowActivity }: Findings): Hotspot[] {
  if (lowActivity) {
    const copy = '动作幅度或连续性不足，建议先对齐镜头与示范节奏再加力。';
    return [{ region: 'activity', level: riskLevel, title: '跟练活跃度偏低', copy }];
  }
  if (weakest === 'rhythm') {
    const copy = '动作节奏与示范不够同步，先放慢速度对齐节拍。';
    return [{ region: 'rhythm', level: eased(riskLevel), title: '节奏匹配偏弱', copy }];
  }
  return [allWellHotspot];
}

export const allWellHotspot: Hotspot = {
  region: 'core',
  level: 'low',
  title: '整体姿态尚可',
  copy: '继续保持核心收紧与稳定呼吸，巩固本次跟练质量。',
};

export function hotspotsFromDiagnosis(diagnosis: unknown): Hotspot[] {
  return parseDiagnosisList(diagnosis).map(({ name, level, appearanceImpact, healthCrisis }) => ({
    region: regionOf(name),
    level,
    title: name,
    copy: appearanceImpact ?? healthCrisis ?? name,
  }));
}

const regions: [RegExp, string][] = [
  [/颈|肩/, 'neck'],
  [/骨盆|腰|躯干/, 'spine'],
  [/膝|髋|腿/, 'hip'],
  [/臂|手/, 'arm'],
];

/** Of a compensation or a finding, by its name. */
function regionOf(name: string): string {
  return regions.find(([pattern]) => pattern.test(name))?.[1] ?? 'core';
}
