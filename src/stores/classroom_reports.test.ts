import { expect, test, vi } from 'vitest';
import * as z from 'zod/mini';
import { RedeemNet } from '../backend/redeem_net';
import { reportSummary } from '../backend/redeem_reports';
import { serverFailure, type Reply } from '../backend/reply';
import type { RestClient } from '../backend/rest_client';
import { MemoryFiles } from '../platform/fake/memory_files';
import { ClassroomReports } from './classroom_reports';

const report = (id: number, startedAt = '2026-03-29 09:00:00') => z.parse(reportSummary, { id, startedAt, kcal: 50 });

/** A classroom with so many reports, and starts of the app on one phone. */
function phone(count: number) {
  const cloud = { reports: Array.from({ length: count }, (_, index) => report(count - index)), isDown: false };
  const user = { userId: 7, isGuestOrUnavailable: false };
  const files = new MemoryFiles();
  const start = () => {
    const trainingReportList = vi.fn(async ({ pageNo = 1, pageSize = 1 }) =>
      cloud.isDown
        ? serverFailure(503, '')
        : ({ ok: true, data: cloud.reports.slice((pageNo - 1) * pageSize, pageNo * pageSize) } as const),
    );
    const deleteTrainingReport = async (id: number): Promise<Reply<unknown>> => {
      cloud.reports = cloud.reports.filter((one) => one.id !== id);
      return { ok: true, data: null };
    };
    const reports = new ClassroomReports({ trainingReportList, deleteTrainingReport }, files, user);
    return { reports, trainingReportList, ids: () => reports.all.value?.map(({ id }) => id) };
  };
  return { cloud, user, start };
}

test('what the phone knows is there at once, also without the classroom; then only what has changed is loaded', async () => {
  const { cloud, start } = phone(1000);
  const first = start();
  const load = first.reports.load();
  expect([first.ids(), (await load).ok]).toEqual([undefined, true]);
  expect(first.ids()).toHaveLength(1000);

  cloud.isDown = true;
  const offline = start();
  expect(await offline.reports.load()).toMatchObject({ ok: false });
  expect(offline.ids()).toHaveLength(1000);

  cloud.isDown = false;
  cloud.reports = [report(1001), ...cloud.reports.filter(({ id }) => id !== 300)]; // On another phone
  const later = start();
  await later.reports.load();
  expect(later.ids()).toEqual(cloud.reports.map(({ id }) => id));
  const rows = await Promise.all(later.trainingReportList.mock.results.map(({ value }) => value as Promise<Reply<[]>>));
  expect(rows.reduce((sum, reply) => sum + (reply.ok ? reply.data.length : 0), 0)).toBeLessThan(60);
});

test('a deleted report is gone at once, whatever a load under way brings; who asks meanwhile sees what is newer', async () => {
  const { cloud, start } = phone(3);
  const { reports, trainingReportList, ids } = start();
  await reports.load();

  const before = [...cloud.reports];
  trainingReportList.mockImplementationOnce(async () => ({ ok: true, data: before }));
  const underWay = reports.load();
  await reports.delete(2);
  expect(ids()).toEqual([3, 1]);
  cloud.reports.unshift(report(5, '2026-03-28 19:00:00'), report(4)); // One comes from a phone without a connection.
  const newer = [reports.load(), reports.load()];
  await underWay;
  expect(ids()).toEqual([3, 1]);
  await Promise.all(newer);
  expect([ids(), trainingReportList.mock.calls.length]).toEqual([[4, 3, 1, 5], 3]);
});

test('rows that can’t be read hide no others, and nothing is drawn anew while nothing has changed', async () => {
  const row = (id: number) => ({ id, scorePercent: id > 20 && id < 280 ? '80' : 80 });
  let data = Array.from({ length: 300 }, (_, index) => row(300 - index));
  const send = async ({ query }: { query?: Record<string, unknown> }) => {
    const [no, size] = [Number(query?.pageNo), Number(query?.pageSize)];
    return { ok: true, data: { code: 0, data: data.slice((no - 1) * size, no * size) } } as const;
  };
  const user = { userId: 7, isGuestOrUnavailable: false };
  const files = new MemoryFiles();
  const start = () => new ClassroomReports(new RedeemNet({ send } as unknown as RestClient), files, user);
  await start().load();
  data = data.filter(({ id }) => id !== 150 && id !== 5); // On another phone
  const later = start();
  await later.load();
  const all = later.all.value;
  expect(all?.map(({ id }) => id)).toEqual(data.filter(({ scorePercent }) => scorePercent === 80).map(({ id }) => id));
  await later.load();
  expect(later.all.value).toBe(all);
});

test('nobody sees the reports of whoever was signed in before, and each finds their own again', async () => {
  const { cloud, user, start } = phone(3);
  await start().reports.load();
  user.userId = 8;
  const own = cloud.reports;
  cloud.reports = [report(9)];
  const other = start();
  await other.reports.load();
  expect(other.ids()).toEqual([9]);

  user.userId = 7;
  cloud.isDown = true;
  const again = start();
  await again.reports.load();
  expect(again.ids()).toEqual(own.map(({ id }) => id));
  await again.reports.forget(7);
  const forgotten = start();
  await forgotten.reports.load();
  expect(forgotten.ids()).toBeUndefined();
});
