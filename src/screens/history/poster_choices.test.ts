import { expect, test } from 'vitest';
import { finishedSession } from './finished_session.fixture';
import { PosterChoices, shareableParts } from './poster_choices';
import { settlementData } from './settlement_data';

const players = [
  { slot: 0, label: 'P1', scorePercent: 82, roundWins: 3 },
  { slot: 1, label: 'P2', scorePercent: 75, roundWins: 1 },
];
const checkin = { streakDays: 3, sessionCount: 12, totalMinutes: 90 };

test.each([
  [
    'a training without the worst frame',
    {
      kcal: 86,
      axes: [
        { key: 'rhythm', score: 80 },
        { key: 'grace', score: 70 },
      ],
    },
    {
      score: '80 分 · 完成度很好 · 消耗 86 kcal',
      radar: '节奏匹配 / grace',
      advice: '含你的动作偏差，默认不对外',
      checkin: '连续 3 天 · 累计 12 次 · 90 分钟',
    },
  ],
  [
    'a match',
    { mode: 'pk', players, totalRounds: 4 },
    {
      score: 'P1 获胜 · P1 82 分 / P2 75 分',
      rounds: 'P1 领先 3 轮 · P2 领先 1 轮',
      advice: '趣味复盘，不含动作纠偏',
      checkin: '连续 3 天 · 累计 12 次 · 90 分钟',
    },
  ],
])('what can be shared of %s', (_, rxReport, expected) => {
  const parts = [...shareableParts(settlementData({ ...finishedSession, rxReport }), checkin)];
  expect(Object.fromEntries(parts.map(({ part, subtitle }) => [part, subtitle]))).toEqual(expected);
});

test('a slogan follows its template until another is picked, and the advice stays private until it is ticked', () => {
  const choices = new PosterChoices();
  choices.pickTemplate(3);
  choices.pickSlogan(0);
  expect([choices.templateIndex.value, choices.sloganIndex.value]).toEqual([3, 0]);
  choices.pickTemplate(2);
  expect(choices.sloganIndex.value).toBe(2);

  expect(choices.sharedParts.value.has('advice')).toBe(false);
  choices.toggle('advice');
  choices.toggle('score');
  expect([...choices.sharedParts.value].toSorted()).toEqual(['advice', 'checkin', 'frame', 'radar', 'rounds']);
});
