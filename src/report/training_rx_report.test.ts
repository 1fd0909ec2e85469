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
const [shrugging, sagging, , swinging] = compensations as [(typeof compensations)[0], ...typeof compensations];

test('the demo lesson becomes its report, and gets its diagnosis once the AI is given up', () => {
  const session = { report, knowledgeBase: demoLesson };
  const first = ensureDiagnosisFilled(composeLocal(session), session);
  expect(first).toEqual({
    schema: 'Tarvex_rx_v1',
    source: 'kb_personalized',
    kbBacked: true,
    prescriptionPending: false,
    headline: '运动代偿提示',
    badge: '跟练姿态分析',
    durationSec: 120,
    scorePercent: 80,
    riskLevel: 'high',
    speakSummary: '本次留意耸肩代偿。记住先沉肩再抬手臂，抬到肩高即停。下组继续稳住。',
    kbId: 'kb_demo_warm_up_1',
    courseId: 'demo_warm_up',
    diagnosis: [],
    doctorAdvice: '',
    hotspots: [
      { region: 'neck', level: 'high', title: '耸肩代偿' },
      { region: 'arm', level: 'medium', title: '手臂甩动借力' },
      { region: 'spine', level: 'medium', title: '塌腰前倾' },
    ].map((hotspot, index) => {
      const { sites, correct } = [shrugging, swinging!, sagging!][index]!;
      return { ...hotspot, copy: `本次跟练需留意${sites}；建议${correct}`, sites, correct };
    }),
    rx: {
      emergency: '先暂停一轮：先沉肩再抬手臂，抬到肩高即停。',
      dailyCourse:
        '下节重点练耸肩代偿的先沉肩再抬手臂，抬到肩高即停，重复一次本节热身，动作稳定后再进入中等强度的全身课程。',
      hardware: '热身阶段徒手即可；熟练后可用计数跳绳代替开合跳。',
    },
    dailyPlan,
    shortRisks,
    prescriptionCompensations: [shrugging, swinging, sagging],
    matchedCompensationNames: ['耸肩代偿', '手臂甩动借力', '塌腰前倾'],
  });

  expect(ensureDiagnosisFilled({ ...first, cloudId: 7 }, session)).toEqual({
    ...first,
    cloudId: 7,
    diagnosis: [
      {
        name: '耸肩代偿',
        level: 'high',
        appearanceImpact: '颈侧/肩带肌群异常隆起，易显短粗颈与圆肩。',
        healthCrisis: '长期代偿易加重斜方肌上束与颈侧负荷，需尽早纠正发力模式。',
      },
      {
        name: '手臂甩动借力',
        level: 'medium',
        appearanceImpact: '相关肌群代偿发力，体态对称性与线条观感下降。',
        healthCrisis: '长期代偿易加重肘部与前臂负荷，需尽早纠正发力模式。',
      },
      {
        name: '塌腰前倾',
        level: 'medium',
        appearanceImpact: '核心力竭后腰代偿，腹部易显假性前凸。',
        healthCrisis: '长期代偿易加重腰背与核心负荷，需尽早纠正发力模式。',
      },
    ],
    doctorAdvice:
      '针对当前耸肩代偿发力模式，下课后按「先沉肩再抬手臂，抬到肩高即停」做 5 分钟纠正激活，再进入下一组跟练。',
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
    headline: '运动代偿提示',
    badge: '跟练姿态分析',
    durationSec: 120,
    scorePercent: 80,
    riskLevel: 'high',
    speakSummary: '手臂再抬高一点',
    diagnosis: [],
    doctorAdvice: '',
  });
  expect(ensureDiagnosisFilled(rx, session)).toEqual(rx); // Still waits for the AI.

  const filled = fillDiagnosisFromFindingsIfMissing({ ...rx, doctorAdvice: '多休息' }, session);
  expect(filled).toMatchObject({
    diagnosis: [{ name: '肩带代偿倾向' }, { name: '骨盆与核心控制风险' }],
    doctorAdvice: '多休息',
  });
  expect(hotspotsForDisplay(filled)).toMatchObject([
    { region: 'neck', level: 'high' },
    { region: 'spine', level: 'medium' },
  ]);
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

test('whoever did excellently is told to go on, not to mend the least of it', () => {
  const excellent = { report: recordDemoLesson(anglesWeakest) };
  const { diagnosis, doctorAdvice } = fillDiagnosisFromFindingsIfMissing(composeLocal(excellent), excellent);
  expect(diagnosis).toMatchObject([{ name: '整体姿态尚可', level: 'low' }]);
  expect(doctorAdvice).toMatch(/^保持/);
});

test.each([
  [
    'low arms',
    {},
    true,
    '高风险',
    ['肩部', '手臂', '核心'],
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
    { ...perfect, jointAnglesDifference: {}, rhythmSimilarity: 0.5 },
    true,
    '中等风险',
    ['节奏'],
    ['整段展示分约 95', '最弱维度 节奏'],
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
