import { expect, test, vi } from 'vitest';
import { FakeClock } from '../../platform/fake/clock';
import { RankController } from './rank_controller';

const now = new Date(2026, 2, 4, 14, 5).getTime();
const day = 24 * 3600;

const row = (userId: number | null, exerciseNumber: string) => {
  return { userId, userName: '', avatar: '', exerciseData: { exerciseNumber } };
};

async function open({ myRank = 4, updateTime = now / 1000, count = '' }) {
  const board = { myRank, topDatas: [row(null, '90'), row(8, '80'), ...(count ? [row(7, count)] : [])], updateTime };
  const rank = vi.fn(async () => ({ ok: true, data: board }) as const);
  const track = { trackBegin: vi.fn(), trackEnd: vi.fn() };
  const page = new RankController({ deviceType: '单杠' }, { userId: 7 }, { rank }, track, new FakeClock(now));
  const texts = () => [page.myRankStr, page.scoreStr, page.dayStr, page.updateTimeStr].map(({ value }) => value);
  page.onInit();
  expect(texts()).toEqual(['', '', '', '']);
  await new Promise((resolve) => setTimeout(resolve));
  return { page, rank, texts };
}

test.each([
  [{ myRank: 0, count: '76' }, ['第1名', '76个', '更新时间：2026-03-04', '榜单更新于14点']],
  [{ myRank: 9, updateTime: now / 1000 - day }, ['第10名', '', '更新时间：2026-03-03', '数据暂未更新']],
  [{ myRank: -1, updateTime: 0 }, ['未上榜', '', '', '数据暂未更新']],
])('the board %j tells what is its own', async (board, expected) => {
  expect((await open(board)).texts()).toEqual(expected);
});

test('the last board stays until the next one comes, and goes when that fails', async () => {
  const { page, rank } = await open({});
  rank.mockResolvedValueOnce({ ok: true, data: null } as never);
  page.swichTab(2);
  const shown = () => [page.currentIndex.value, page.myRankStr.value, page.rankData.state.value];
  expect(shown()).toEqual([2, '第5名', 'shown']);
  await new Promise((resolve) => setTimeout(resolve));
  expect(rank).toHaveBeenLastCalledWith('单杠', 'month');
  expect(shown()).toEqual([2, '', 'failed']);
});
