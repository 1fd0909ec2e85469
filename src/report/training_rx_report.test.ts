import { expect, test } from 'vitest';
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
const swinging = compensations[3]!;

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
    speakSummary: '本次留意手臂甩动借力。记住放慢到两秒一抬，用肩部控制上下。下组继续稳住。',
    kbId: 'kb_demo_warm_up_1',
    courseId: 'demo_warm_up',
    diagnosis: [],
    doctorAdvice: '',
    hotspots: [
      {
        region: 'arm',
        level: 'medium',
        title: '手臂甩动借力',
        copy: '本次跟练需留意肘部与前臂；建议放慢到两秒一抬，用肩部控制上下',
        sites: '肘部与前臂',
        correct: '放慢到两秒一抬，用肩部控制上下',
      },
    ],
    rx: {
      emergency: '先暂停一轮：放慢到两秒一抬，用肩部控制上下。',
      dailyCourse:
        '下节重点练手臂甩动借力的放慢到两秒一抬，用肩部控制上下，重复一次本节热身，动作稳定后再进入中等强度的全身课程。',
      hardware: '热身阶段徒手即可；熟练后可用计数跳绳代替开合跳。',
    },
    dailyPlan,
    shortRisks,
    prescriptionCompensations: [swinging],
    matchedCompensationNames: ['手臂甩动借力'],
  });

  expect(ensureDiagnosisFilled({ ...first, cloudId: 7 }, session)).toEqual({
    ...first,
    cloudId: 7,
    diagnosis: [
      {
        name: '手臂甩动借力',
        level: 'medium',
        appearanceImpact: '相关肌群代偿发力，体态对称性与线条观感下降。',
        healthCrisis: '长期代偿易加重肘部与前臂负荷，需尽早纠正发力模式。',
      },
    ],
    doctorAdvice:
      '针对当前手臂甩动借力发力模式，下课后按「放慢到两秒一抬，用肩部控制上下」做 5 分钟纠正激活，再进入下一组跟练。',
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
    diagnosis: [{ name: '手臂幅度偏差' }],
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

test.each([undefined, demoLesson])(
  'whoever did excellently is told to go on, not to mend what others do wrong',
  (knowledgeBase) => {
    const excellent = { report: recordDemoLesson(anglesWeakest), knowledgeBase };
    const { diagnosis, doctorAdvice } = fillDiagnosisFromFindingsIfMissing(composeLocal(excellent), excellent);
    expect(diagnosis).toMatchObject([{ name: '整体姿态尚可', level: 'low' }]);
    expect(doctorAdvice).toMatch(/^保持/);
  },
);

test.each([
  ['low arms', {}, true, '中等风险', ['手臂'], ['整段展示分约 80', '最弱维度 角度（偏肩部）', '偏差关节 左肩、右肩']],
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
    '低风险',
    ['活跃度'],
    ['整段展示分约 95', '最弱维度 最佳帧相似度', '活跃度偏低'],
  ],
])('findings of %s', (_, comparison, moves, riskLevel, regions, evidenceNotes) => {
  const findings = findingsToJson(buildFindings(recordDemoLesson(comparison, moves)));
  expect(findings).toMatchObject({ riskLevel, regions, evidenceNotes });
});
