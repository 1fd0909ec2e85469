import { expect, test } from 'vitest';
import { buildLocalDiagnosis, buildLocalDoctorAdvice } from './rx_diagnosis';
import type { Concern, Findings } from './rx_findings';
import { fallbackHotspots, matchCompensations } from './rx_prescription';

const calm: Findings = {
  scorePercent: 80,
  weakest: 'bestFrame',
  weakestLabel: '最佳帧相似度',
  lowActivity: false,
  activePercent: 90,
  riskLevel: 'low',
  concerns: new Set(),
  worstJoints: [],
};
const concerned = (...concerns: Concern[]): Partial<Findings> => ({ concerns: new Set(concerns) });

test.each<[string, Partial<Findings>, string[], string, string]>([
  ['nothing', {}, ['整体姿态尚可 low'], 'core low', '保持沉肩收腹'],
  [
    'too much for three items',
    { ...concerned('arm', 'leg', 'core', 'rhythm'), weakest: 'rhythm', riskLevel: 'high' },
    ['节奏失配倾向 medium', '手臂角度偏差 high', '腿部角度偏差 medium'],
    'rhythm medium',
    '针对当前节奏失配',
  ],
  [
    'hardly any movement',
    { ...concerned('activity'), lowActivity: true, riskLevel: 'medium' },
    ['跟练活跃度不足 medium'],
    'activity medium',
    '针对当前活跃度偏低',
  ],
  [
    'weak knees',
    { ...concerned('hip', 'leg'), riskLevel: 'medium' },
    ['腿部角度偏差 medium'],
    'core low',
    '先缩小幅度对齐示范',
  ],
  [
    'weak angles',
    { ...concerned('arm', 'core'), weakest: 'angle', riskLevel: 'high' },
    ['手臂角度偏差 high', '躯干角度偏差 medium'],
    'core low',
    '沉肩收肩胛',
  ],
])('without a knowledge base, %s', (_, found, diagnosis, hotspot, advice) => {
  const findings = { ...calm, ...found };
  expect(buildLocalDiagnosis(findings).map(({ name, level }) => `${name} ${level}`)).toEqual(diagnosis);
  expect(fallbackHotspots(findings).map(({ region, level }) => `${region} ${level}`)).toEqual([hotspot]);
  expect(buildLocalDoctorAdvice(findings)).toContain(advice);
});

test.each([
  ['先停下；再深呼吸。', ' \n每天拉伸\n早睡', '先停下。每天拉伸。'],
  ['；。', '', '；。'],
  [' ', '每天拉伸', '针对当前关节幅度偏差，先缩小幅度对齐示范，每拍到位后再加力。'],
])('advice from first aid %j and a daily plan %j', (emergencyFixes, dailyPlan, expected) => {
  const bent = { ...calm, ...concerned('leg') };
  expect(buildLocalDoctorAdvice(bent, { emergencyFixes, dailyPlan })).toBe(expected);
});

test.each<[Concern[], string[]]>([
  [
    ['shoulder', 'core'],
    ['腰', '斜方肌，肩'],
  ],
  [['hip'], ['膝']],
  [
    ['shoulder', 'arm', 'leg'],
    ['手臂', '膝', '斜方肌，肩'],
  ],
  [['rhythm'], []],
  [[], []],
])('compensations for %j', (concerns, expected) => {
  const known = ['膝', '腰', '斜方肌，肩', '手臂'].map((name) => ({ name, sites: '', correct: '放下手臂' }));
  expect(matchCompensations(known, new Set(concerns)).map(({ name }) => name)).toEqual(expected);
});
