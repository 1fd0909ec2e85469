import { expect, test, vi } from 'vitest';
import { FakeClock } from '../../platform/fake/clock';
import { RankController } from './rank_controller';

const now = new Date(2026, 2, 4, 14, 5).getTime();
const day = 24 * 3600;

async function open(myRank: number, updatedBefore: number) {
  const board = { myRank, topDatas: [], updateTime: now / 1000 - updatedBefore };
  const rank = vi.fn(async () => ({ ok: true, data: board }) as const);
  const track = { trackBegin: vi.fn(), trackEnd: vi.fn() };
  const page = new RankController({ deviceType: '单杠', score: 0 }, { rank }, track, new FakeClock(now));
  page.onInit();
  expect([page.myRankStr.value, page.updateTimeStr.value]).toEqual(['', '']);
  await new Promise((resolve) => setTimeout(resolve));
  return { page, rank };
}

test.each([
  [0, 0, '第1名', '榜单更新于14点'],
  [9, day, '第10名', '数据暂未更新'],
  [-1, 6 * 3600, '未上榜', '榜单更新于08点'],
])('rank %i, updated %i s ago', async (myRank, ago, place, updated) => {
  const { page } = await open(myRank, ago);
  expect([page.myRankStr.value, page.updateTimeStr.value, page.scoreStr]).toEqual([place, updated, '0个']);
});

test('the last board stays until the next one comes, and goes when that fails', async () => {
  const { page, rank } = await open(4, 0);
  rank.mockResolvedValueOnce({ ok: true, data: null } as never);
  page.swichTab(2);
  const shown = () => [page.currentIndex.value, page.myRankStr.value, page.rankData.state.value];
  expect(shown()).toEqual([2, '第5名', 'shown']);
  await new Promise((resolve) => setTimeout(resolve));
  expect(rank).toHaveBeenLastCalledWith('单杠', 'month');
  expect(shown()).toEqual([2, '', 'failed']);
});
