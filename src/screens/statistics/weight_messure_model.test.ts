import { expect, test } from 'vitest';
import { noReading } from '../../devices/ai_link';
import { WeightMessureModel } from './weight_messure_model';

const composition = { pp: 17, rom: 50, vwc: 60, bmr: 1691, bodyAge: 31, uvi: 9, bm: 2.9, bmi: 22.9, bfr: 21 };
const man = { sex: '男', age: '30', height: '175' };
const woman = { sex: '女', age: '30', height: '160' };

const model = (kg: number, changes: Partial<typeof composition> = {}, body: typeof man | typeof woman = man) =>
  new WeightMessureModel(
    { ...noReading, status: 255, weight: String(Math.round(kg * 10)), weightDecimal: 1 },
    { ...composition, ...changes },
    body,
  );

test('the whole report', () => {
  expect(model(70).output.map(({ title, value, judge }) => [title, value, judge].join(' ').trim())).toEqual([
    '肥胖度 5.3% 标准',
    '体重 70.0kg 标准',
    'BMI 22.9 标准',
    '体脂率 21.0% 标准',
    '脂肪重量 14.7kg 标准',
    '骨骼肌率 50.0% 标准',
    '骨骼肌重量 35.0kg 标准',
    '肌肉率 50.0% 标准',
    '肌肉重量 35.0kg 标准',
    '内脏脂肪 9.0级 警惕',
    '水份 60.0% 标准',
    '水含量 42.0kg 标准',
    '基础代谢 1691.0kcal 优',
    '骨量 2.9kg 标准',
    '蛋白质 17.0% 标准',
    '去脂体重 55.3kg',
    '身体年龄 31.0岁',
  ]);
});

test.each([
  ['bmi 18.4', model(70, { bmi: 18.4 }).bmiJudge, '偏瘦'],
  ['bmi 18.5', model(70, { bmi: 18.5 }).bmiJudge, '标准'],
  ['bmi 25', model(70, { bmi: 25 }).bmiJudge, '偏胖'],
  ['bmi 30', model(70, { bmi: 30 }).bmiJudge, '肥胖'],
  ['fat 21 at 29', model(70, {}, { ...man, age: '29' }).tizhilvJudge, '偏高'],
  ['fat 10.5 at 29', model(70, { bfr: 10.5 }, { ...man, age: '29' }).tizhilvJudge, '标准'],
  ['fat 10.5 at 30', model(70, { bfr: 10.5 }).tizhilvJudge, '偏低'],
  ['grade 14', model(70, { uvi: 14 }).neizhangzhifangJudge, '危险'],
  ['a little too few kcal', model(70, { bmr: 1690 }).jichudaixielvJudge, '偏低'],
  ['bones of a woman of 45 kg', model(45, { bm: 2 }, woman).guliangJudge, '不足'],
  ['bones of a woman of 44.9 kg', model(44.9, { bm: 2 }, woman).guliangJudge, '优'],
  ['bones of a man of 75 kg', model(75, { bm: 3 }).guliangJudge, '不足'],
  ['no standard weight at all', model(0, {}, { ...man, height: '80' }).feipangdengjiJudge, '体重不足'],
])('%s', (_, judge, expected) => expect(judge).toBe(expected));

test('whoever has told nothing is judged as a man of 175 cm', () => {
  const unknown = new WeightMessureModel(noReading, composition, { sex: null, age: null, height: null });
  expect([unknown.sex, unknown.age, unknown.standardWeight, model(48, {}, woman).standardWeight]).toEqual([
    '男',
    0,
    66.5,
    48,
  ]);
});
