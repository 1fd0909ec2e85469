import { afterEach, expect, test, vi } from 'vitest';
import { locale } from '../../l10n/translate';
import { scoreOnly, type TrainingSessionDetail } from '../../pose/record/training_session_record';
import { pkHeadline, pkPlayers, pkScoreLine, pkWinsLine, settlementData } from './settlement_data';

afterEach(() => void (locale.value = 'zh-CN'));

const detailWith = (rxReport?: TrainingSessionDetail['rxReport']): TrainingSessionDetail => {
  const times = { startedAt: 1000, endedAt: 91_000, durationSec: 90 };
  return { id: 'a', videoTitle: '', localSummary: ' 不错 ', ...times, ...scoreOnly(82), rxReport };
};
const session = { title: '跟练课程', startedAt: 1000, durationSec: 90, scorePercent: 82, summary: '不错' };
const before = new Map([['rhythm', 60]]);

test('a training shows what its report holds, and nothing that is damaged', () => {
  const figures = { kcal: 12.5, matchPercent: 90.4, axes: [{ key: 'rhythm', score: 72.6 }], worstFrame: { tMs: 5 } };
  const nothing = {
    kcal: undefined,
    matchPercent: undefined,
    axes: new Map(),
    worstFrame: undefined,
    actionGroups: [],
  };
  expect(settlementData(detailWith({ ...figures, actionGroups: [{ setNo: 1 }, 'x'] }), before)).toEqual({
    kind: 'training',
    ...session,
    kcal: 13,
    matchPercent: 90,
    axes: new Map([['rhythm', 73]]),
    prevAxes: before,
    worstFrame: { tMs: 5 },
    actionGroups: [{ setNo: 1 }],
  });
  const damaged = { kcal: '12', matchPercent: null, axes: 'x', worstFrame: [1], actionGroups: {} };
  for (const rxReport of [undefined, damaged]) {
    expect(settlementData(detailWith(rxReport))).toEqual({
      kind: 'training',
      ...session,
      ...nothing,
      prevAxes: new Map(),
    });
  }
});

/** Each player as slot, wins and score in percent. */
function matchOf(...players: [slot: number, wins: number, scorePercent: unknown][]) {
  vi.spyOn(console, 'error').mockReturnValue();
  const rows = players.map(([slot, roundWins, scorePercent]) => ({ slot, roundWins, scorePercent }));
  const data = settlementData(detailWith({ mode: 'pk', players: rows, axes: [{ key: 'rhythm', score: 1 }] }), before);
  return data.kind === 'match' ? data.pk : undefined;
}

test('a match names its players by their places, and says when it cannot be read', () => {
  const pk = matchOf([1, 1, 75], [0, 3, 82])!;
  expect(pkPlayers(pk).map(({ slot }) => slot)).toEqual([0, 1]);
  expect([pkWinsLine(pk), pkScoreLine(pk)]).toEqual(['P1 领先 3 轮 · P2 领先 1 轮', 'P1 82 分 / P2 75 分']);
  locale.value = 'en';
  expect([pkHeadline(pk), pkScoreLine(pk)]).toEqual(['P1 wins', 'P1 82 pts / P2 75 pts']);
  expect(matchOf([0, 3, '82'])).toBeUndefined();
});

test.each([
  [
    'more rounds',
    [
      [0, 1, 90],
      [1, 2, 50],
    ],
    'P2 获胜',
  ],
  [
    'the higher score',
    [
      [0, 2, 71],
      [1, 2, 72],
    ],
    'P2 获胜',
  ],
  [
    'scores that look the same',
    [
      [0, 2, 71.6],
      [1, 2, 72.4],
    ],
    '平分秋色',
  ],
  [
    'somebody who was never seen',
    [
      [0, 44, 93],
      [1, 0, 0],
    ],
    '双人对战',
  ],
  ['nobody', [], '双人对战'],
] as [string, [number, number, number][], string][])('%s: %j', (_, players, expected) => {
  expect(pkHeadline(matchOf(...players)!)).toBe(expected);
});
