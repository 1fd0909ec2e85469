import { expect, test, vi } from 'vitest';
import * as z from 'zod/mini';
import { rxTrainingReportItem } from '../../backend/redeem_reports';
import type { Reply } from '../../backend/reply';
import { FakeHistory } from '../../platform/fake/history';
import { MemoryFiles } from '../../platform/fake/memory_files';
import { Navigator, type Route } from '../../platform/navigator';
import { ClassroomReports } from '../../stores/classroom_reports';
import { LoginQuestion } from '../shared/login_question';
import { RedeemTrainingReportDetailController } from './redeem_training_report_detail_controller';
import { RedeemTrainingReportListController } from './redeem_training_report_list_controller';

const refused = { ok: false, why: 'refused', message: '', code: 1 } as const;
const reports = [0, 1, 2].map((id) => z.parse(rxTrainingReportItem, { id }));

async function open({ isGuest = false } = {}) {
  const net = {
    trainingReportList: vi.fn(async () => ({ ok: true, data: reports }) as const),
    deleteTrainingReport: vi.fn(async (): Promise<Reply<unknown>> => ({ ok: true, data: null })),
  };
  const navigator = new Navigator(new FakeHistory(), { KoComfirmDialog: { kind: 'dialog' } });
  void navigator.push('/redeem_training_report');
  const user = { userId: 7, isGuestOrUnavailable: isGuest, logout: async () => {} };
  const classroom = new ClassroomReports(net, new MemoryFiles(), user);
  const login = new LoginQuestion(user, navigator);
  const deleteOnPhone = vi.fn(async () => {});
  const list = new RedeemTrainingReportListController(classroom, deleteOnPhone, user, login, navigator);
  await list.onInit();
  const answer = (yes?: boolean) => (navigator.top.value as Route<'KoComfirmDialog'>).close(yes);
  const shown = () => list.reports.data.value?.map(({ id }) => id);
  return { list, net, deleteOnPhone, navigator, answer, shown };
}

test('a report goes only when the person says so and the backend does it', async () => {
  const { list, net, deleteOnPhone, navigator, answer, shown } = await open();
  expect(await list.confirmDelete(reports[0]!)).toBe(false); // The backend gave it no id.
  expect(navigator.stack.value).toHaveLength(1);

  for (const no of [undefined, false]) {
    const asked = list.confirmDelete(reports[1]!);
    answer(no);
    expect(await asked).toBe(false);
  }
  expect(net.deleteTrainingReport).not.toHaveBeenCalled();

  net.deleteTrainingReport.mockResolvedValueOnce(refused);
  const failed = list.confirmDelete(reports[1]!);
  answer(true);
  expect([await failed, shown()]).toEqual([false, [0, 1, 2]]);
  expect(deleteOnPhone).not.toHaveBeenCalled();

  const taps = [list.confirmDelete(reports[1]!), list.confirmDelete(reports[1]!)];
  expect(navigator.stack.value).toHaveLength(2);
  answer(true);
  expect(await Promise.all(taps)).toEqual([true, false]);
  expect(shown()).toEqual([0, 2]);
  expect(deleteOnPhone.mock.calls).toEqual([[reports[1]]]);
});

test('the list is loaded anew after a report was open, and never for a guest', async () => {
  const { list, net, navigator } = await open();
  const reading = list.openDetail(reports[2]!);
  expect(navigator.top.value).toMatchObject({ name: '/redeem_training_report_detail', arguments: { id: 2 } });
  navigator.back();
  await reading;
  expect(net.trainingReportList).toHaveBeenCalledTimes(2);

  expect((await open({ isGuest: true })).net.trainingReportList).not.toHaveBeenCalled();
});

test.each([
  ['without an id', 0, null, 0],
  ['that is gone', 3, null, 1],
  ['that exists', 2, reports[2]!, 1],
])('a report %s', async (_, id, data, requests) => {
  const trainingReportDetail = vi.fn(async () => ({ ok: true, data }) as const);
  const detail = new RedeemTrainingReportDetailController({ trainingReportDetail, courses: vi.fn() }, id);
  await detail.onInit();
  expect(detail.report.state.value).toBe(data ? 'shown' : 'failed');
  expect(trainingReportDetail).toHaveBeenCalledTimes(requests);
});
