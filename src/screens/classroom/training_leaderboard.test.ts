import { expect, test, vi } from 'vitest';
import type { Reply } from '../../backend/reply';
import { type LeaderboardRow, nameOf, primaryValue, secondaryLine } from './leaderboard_rows';
import { TrainingLeaderboardController } from './training_leaderboard_controller';

const row = { totalKcal: '120', sessionCount: 3, avgScore: 87.5, totalDurationSec: 90 };

test.each([
  ['kcal', '120 kcal', '3 场 · 均分 88 · 2 min'],
  ['sessions', '3 场', '120 kcal · 均分 88 · 2 min'],
  ['avgScore', '88 分', '3 场 · 120 kcal · 2 min'],
  ['duration', '2 min', '120 kcal · 3 场 · 均分 88'],
] as const)('ranked by %s', (metric, primary, secondary) => {
  expect([primaryValue[metric](row), secondaryLine(row, metric)]).toEqual([primary, secondary]);
});

test('whatever stands in a row, it can be shown', () => {
  const { duration, kcal } = primaryValue;
  expect([0, 29, 59, 60, null].map((seconds) => duration({ totalDurationSec: seconds }))).toEqual([
    '0 min',
    '29 s',
    '59 s',
    '1 min',
    '0 min',
  ]);
  expect(['12.5', 'many', {}, undefined].map((totalKcal) => kcal({ totalKcal }))).toEqual(Array(4).fill('0 kcal'));
  expect([{ userName: ' ' }, { userName: ' Momo ' }].map(nameOf)).toEqual(['运动达人', 'Momo']);
});

test('shows the newest choice, whichever answer comes last, and finds the person in it', async () => {
  const answers: ((reply: Reply<LeaderboardRow[]>) => void)[] = [];
  const trainingLeaderboard = vi.fn(() => new Promise<Reply<LeaderboardRow[]>>((resolve) => answers.push(resolve)));
  const board = new TrainingLeaderboardController({ trainingLeaderboard }, { userId: 7 });
  void board.onInit();
  board.setDays(7);
  board.setDays(30);
  board.setMetric('duration');
  expect(trainingLeaderboard.mock.calls).toEqual([
    [7, 'kcal'],
    [30, 'kcal'],
    [30, 'duration'],
  ]);

  answers[2]!({ ok: true, data: [{ userId: 5 }, { userId: '7' }] });
  answers[0]!({ ok: true, data: [{ userId: 7 }] });
  await new Promise((resolve) => setTimeout(resolve));
  expect([board.rows.state.value, board.myRank.value]).toEqual(['shown', 2]);

  void board.load();
  expect(board.myRank.value).toBe(0);
});
