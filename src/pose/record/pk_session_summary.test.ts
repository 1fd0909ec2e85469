import { expect, test } from 'vitest';
import {
  hasPkData,
  type PkPlayerSummary,
  pkPlayerFromJson,
  pkPlayerToJson,
  pkRoundFromJson,
  rankedPlayers,
  slotColor,
} from './pk_session_summary';

const player = (slot: number, roundWins: number, score: number): PkPlayerSummary => {
  return { slot, label: `P${slot + 1}`, color: slotColor(slot), score, roundWins, inFrame: true };
};
const summary = (...players: PkPlayerSummary[]) => {
  return { players, totalRounds: 0, overallScorePercent: 0, rounds: [], playerCount: players.length };
};

test('rounds won rank before the score, and the slot decides a tie', () => {
  const match = summary(player(0, 1, 0.4), player(1, 3, 0.5), player(2, 3, 0.8), player(3, 1, 0.4));
  expect(rankedPlayers(match).map(({ slot }) => slot)).toEqual([2, 1, 0, 3]);
  expect(rankedPlayers(summary())).toEqual([]);
});

test('a match without score, win and round has nothing to tell', () => {
  expect(hasPkData(summary(player(0, 0, 0), player(1, 0, 0)))).toBe(false);
  expect(hasPkData(summary(player(0, 0, 0), player(1, 0, 0.1)))).toBe(true);
  expect(hasPkData({ ...summary(player(0, 0, 0)), rounds: [pkRoundFromJson({})] })).toBe(true);
});

test('players and rounds are read from stored reports', () => {
  const json = pkPlayerToJson(player(1, 2, 0.874));
  expect(json).toEqual({ slot: 1, label: 'P2', scorePercent: 87, roundWins: 2, inFrame: true });
  expect(pkPlayerFromJson(json, '#57b0ff')).toEqual(player(1, 2, 0.87));
  const away = { ...player(0, 0, 0.5), wasAway: true };
  expect(pkPlayerFromJson(pkPlayerToJson(away), slotColor(0))).toEqual(away);
  expect(pkPlayerFromJson({ inFrame: 'true' }, '')).toEqual({
    ...player(0, 0, 0),
    label: '',
    color: '',
    inFrame: false,
  });
  expect(() => pkRoundFromJson({ margin: '0.1' })).toThrow(TypeError);
});
