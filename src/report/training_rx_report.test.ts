import { expect, test } from 'vitest';
import type { PoseComparisonResult } from '../pose/pose_types';
import { demoLesson, recordDemoLesson } from './demo_session.fixture';
import { buildFindings, findingsToJson } from './rx_findings';
import {
  composeLocal,
  ensureDiagnosisFilled,
  fillDiagnosisFromFindingsIfMissing,
  hotspotsForDisplay,
} from './training_rx_report';

const report = recordDemoLesson();
const { compensations, dailyPlan, shortRisks } = demoLesson.prescription;
const [shrugging, , , swinging] = compensations;

test('the demo lesson becomes its report, and gets its diagnosis once the AI is given up', () => {
  const session = { report, knowledgeBase: demoLesson };
  const first = ensureDiagnosisFilled(composeLocal(session), session);
  expect(first).toEqual({
    schema: 'Tarvex_rx_v1',
    source: 'kb_personalized',
    kbBacked: true,
    prescriptionPending: false,
    headline: '跟练姿态小结',
    badge: '跟练姿态分析',
    durationSec: 120,
    scorePercent: 80,
    riskLevel: 'medium',
    speakSummary: '记住放慢到两秒一抬，用肩部控制上下。下组继续稳住。',
    kbId: 'kb_demo_warm_up_1',
    courseId: 'demo_warm_up',
    diagnosis: [],
    doctorAdvice: '',
    hotspots: [
      { region: 'arm', level: 'medium', title: '手臂角度偏差', copy: '手臂的角度与示范不一致，动作显得不够到位。' },
    ],
    rx: {
      emergency: '先暂停一轮：放慢到两秒一抬，用肩部控制上下。',
      dailyCourse:
        '下节重点练「放慢到两秒一抬，用肩部控制上下」，重复一次本节热身，动作稳定后再进入中等强度的全身课程。',
      hardware: '热身阶段徒手即可；熟练后可用计数跳绳代替开合跳。',
    },
    dailyPlan,
    shortRisks,
    prescriptionCompensations: [swinging, shrugging],
    matchedCompensationNames: ['手臂甩动借力', '耸肩代偿'],
  });

  expect(ensureDiagnosisFilled({ ...first, cloudId: 7 }, session)).toEqual({
    ...first,
    cloudId: 7,
    diagnosis: [
      { name: '手臂角度偏差', level: 'medium', appearanceImpact: '手臂的角度与示范不一致，动作显得不够到位。' },
    ],
    doctorAdvice: '下课后按「放慢到两秒一抬，用肩部控制上下」做 5 分钟纠正激活，再进入下一组跟练。',
  });
});

test('a course that nothing is known about gets a report without a prescription', () => {
  const session = { report, localSummary: ' 手臂再抬高一点 ' };
  const rx = composeLocal(session);
  expect(rx).toEqual({
    schema: 'Tarvex_rx_v1',
    source: 'local',
    kbBacked: false,
    prescriptionPending: true,
    headline: '跟练姿态小结',
    badge: '跟练姿态分析',
    durationSec: 120,
    scorePercent: 80,
    riskLevel: 'medium',
    speakSummary: '手臂再抬高一点',
    diagnosis: [],
    doctorAdvice: '',
  });
  expect(ensureDiagnosisFilled(rx, session)).toEqual(rx); // Still waits for the AI.

  const filled = fillDiagnosisFromFindingsIfMissing({ ...rx, doctorAdvice: '多休息' }, session);
  expect(filled).toMatchObject({
    diagnosis: [{ name: '手臂角度偏差' }],
    doctorAdvice: '多休息',
  });
  expect(hotspotsForDisplay(filled)).toMatchObject([{ region: 'arm', level: 'medium' }]);
  expect(hotspotsForDisplay(rx)).toMatchObject([{ region: 'core', title: '整体姿态尚可' }]);
});

const perfect = {
  rhythmSimilarity: 0.95,
  similarityScore: 0.95,
  positionalSimilarity: 0.95,
  angularSimilarity: 0.95,
  bestFrameSimilarity: 0.9,
};
const fewDegreesOff = { leftShoulder: 5, rightElbow: -6, leftKnee: 7, torso: 2, rightHip: 3 };
const anglesWeakest = {
  ...perfect,
  bestFrameSimilarity: 0.95,
  angularSimilarity: 0.92,
  jointAnglesDifference: fewDegreesOff,
};

const wellBut = (comparison: Partial<PoseComparisonResult>) => ({ ...perfect, similarityScore: 0.8, ...comparison });

test.each<[string, Partial<PoseComparisonResult>, boolean, string, RegExp]>([
  ['excellent', anglesWeakest, true, '整体姿态尚可', /^保持/],
  [
    'excellent with bent elbows',
    { ...anglesWeakest, jointAnglesDifference: { leftElbow: -20 } },
    true,
    '整体姿态尚可',
    /^保持/,
  ],
  [
    'excellent but for the knees',
    { ...anglesWeakest, jointAnglesDifference: { leftElbow: -20, leftKnee: 44 } },
    true,
    '腿部角度偏差',
    /膝盖|缩小幅度/,
  ],
  [
    'a little off everywhere',
    wellBut({ angularSimilarity: 0.7, jointAnglesDifference: fewDegreesOff }),
    true,
    '整体姿态尚可',
    /^保持/,
  ],
  ['late', wellBut({ rhythmSimilarity: 0.5, jointAnglesDifference: {} }), true, '节奏失配倾向', /节奏/],
  [
    'standing still',
    wellBut({ rhythmSimilarity: 0.1, jointAnglesDifference: { leftShoulder: -60 } }),
    false,
    '跟练活跃度不足',
    /活跃度/,
  ],
])('diagnosis and advice tell the same of somebody %s', (_, comparison, moves, name, advice) => {
  for (const knowledgeBase of [undefined, demoLesson]) {
    const session = { report: recordDemoLesson(comparison, moves), knowledgeBase };
    const { diagnosis, doctorAdvice } = fillDiagnosisFromFindingsIfMissing(composeLocal(session), session);
    expect(diagnosis).toMatchObject([{ name }]);
    expect(doctorAdvice).toMatch(advice);
  }
});

test.each([
  [
    'low arms',
    {},
    true,
    '中等风险',
    ['肩部', '手臂'],
    ['整段展示分约 80', '最弱维度 角度（偏肩部）', '偏差关节 左肩、右肩'],
  ],
  // The worst of five joints is a joint too, but a few degrees are no reason to warn anybody.
  [
    'a perfect session',
    { ...perfect, jointAnglesDifference: fewDegreesOff },
    true,
    '低风险',
    [],
    ['整段展示分约 95', '最弱维度 最佳帧相似度'],
  ],
  // Nor is the worst of four excellent dimensions.
  [
    'a perfect session, its angles a little less so',
    anglesWeakest,
    true,
    '低风险',
    [],
    ['整段展示分约 95', '最弱维度 角度（偏髋部）'],
  ],
  [
    'late',
    { ...perfect, jointAnglesDifference: {}, similarityScore: 0.8, rhythmSimilarity: 0.5 },
    true,
    '中等风险',
    ['节奏'],
    ['整段展示分约 80', '最弱维度 节奏'],
  ],
  [
    'standing still',
    { ...perfect, jointAnglesDifference: {} },
    false,
    '中等风险',
    ['活跃度'],
    ['整段展示分约 95', '最弱维度 最佳帧相似度', '活跃度偏低'],
  ],
])('findings of %s', (_, comparison, moves, riskLevel, regions, evidenceNotes) => {
  const findings = findingsToJson(buildFindings(recordDemoLesson(comparison, moves)));
  expect(findings).toMatchObject({ riskLevel, regions, evidenceNotes });
});

test('whoever trains with one arm moves less than the coach, and still hears of the arm', () => {
  const findings = buildFindings({ ...report, activeRatio: 0.1 });
  expect(findings).toMatchObject({ lowActivity: false, concerns: new Set(['shoulder', 'arm']) });
});
