import { signal } from '@preact/signals';
import { expect, test, vi } from 'vitest';
import * as z from 'zod/mini';
import { rxPlan } from '../../backend/redeem_plans';
import { rxTrainingReportItem, type RxTrainingReportItem } from '../../backend/redeem_reports';
import { serverFailure, unreadable, type Reply } from '../../backend/reply';
import { Broadcast } from '../../platform/broadcast';
import { FakeClock } from '../../platform/fake/clock';
import { FakeHistory } from '../../platform/fake/history';
import { Navigator } from '../../platform/navigator';
import { ProfileController } from './profile_controller';

const sent = <T>(data: T): Reply<T> => ({ ok: true, data });
const lost = { ok: false, why: 'offline', message: '', code: -1 } as const;
const report = (fields: object) => z.parse(rxTrainingReportItem, fields);
const posture = (id: number, startedAt: string | null) =>
  report({
    id,
    startedAt,
    courseCode: 'posture-baseline',
    rxReportJson: JSON.stringify({ posture: { symmetry: id } }),
  });

function start({ tab = 4, isGuest = false } = {}) {
  const postures = [posture(2, '2026-01-02 09:00:00'), posture(1, null), posture(3, '2026-01-03 09:00:00')];
  const classroom = {
    trainingReportDetail: vi.fn(async (id: number): Promise<Reply<RxTrainingReportItem | null>> =>
      sent(postures.find((one) => one.id === id)!),
    ),
    plans: vi.fn(async () => sent([{ active: 1 }, { active: 0 }, { active: 1 }].map((plan) => z.parse(rxPlan, plan)))),
  };
  const reports = { load: vi.fn(async () => sent([report({ startedAt: '2026-01-05 08:00:00' }), ...postures])) };
  const navigator = new Navigator(new FakeHistory());
  void navigator.push('/main-page');
  const tabs = { currentIndex: signal(tab), updateIndex: vi.fn() };
  const clock = new FakeClock();
  const reportTaken = new Broadcast<void>();
  const user = { isGuestOrUnavailable: isGuest };
  const profile = new ProfileController({ user, classroom, reports, reportTaken, navigator, clock }, tabs);
  profile.onInit();
  return { profile, classroom, reports, reportTaken, navigator, tabs, clock };
}

test('the newest posture test stands beside the oldest, one without a date counting as that', async () => {
  const { profile, clock } = start();
  await clock.advance(0);
  expect(profile.shown.value).toMatchObject({
    activePlans: 2,
    stats: { trainingDays: 1 },
    posture: { latest: { id: 3 }, first: { id: 1 } },
  });
});

test('it loads whenever the tab is chosen and after what may have changed it, and keeps what it has', async () => {
  const { profile, classroom, reportTaken, navigator, tabs, clock } = start({ tab: 0 });
  reportTaken.add();
  expect(classroom.plans).not.toHaveBeenCalled();
  tabs.currentIndex.value = 4;
  await clock.advance(0);
  expect(classroom.plans).toHaveBeenCalledTimes(1);
  reportTaken.add();
  await clock.advance(0);
  expect(classroom.plans).toHaveBeenCalledTimes(2);

  void profile.openPlans();
  classroom.trainingReportDetail.mockResolvedValue(lost);
  navigator.back();
  await clock.advance(0);
  expect(classroom.plans).toHaveBeenCalledTimes(3);
  expect(profile.shown.value).toMatchObject({ activePlans: 2, posture: { latest: { id: 3 } } });

  profile.onClose();
  tabs.currentIndex.value = 0;
  tabs.currentIndex.value = 4;
  reportTaken.add();
  expect(classroom.plans).toHaveBeenCalledTimes(3);
});

test('the figures stand without a posture test that fails; one that can’t be read is none; guests are asked for nothing', async () => {
  const { profile, classroom, clock } = start({ tab: 0 });
  classroom.trainingReportDetail.mockResolvedValue(lost);
  void profile.load();
  await clock.advance(0);
  expect(profile.shown.value).toMatchObject({ stats: { trainingDays: 1 }, posture: undefined });

  classroom.trainingReportDetail.mockImplementation(async (id) => (id === 1 ? unreadable() : sent(posture(id, null))));
  void profile.load();
  await clock.advance(0);
  expect(profile.shown.value).toMatchObject({ posture: { latest: { id: 3 }, first: undefined } });

  classroom.trainingReportDetail.mockImplementation(async (id) => (id === 3 ? serverFailure(500, '') : sent(null)));
  void profile.load();
  await clock.advance(0);
  expect(profile.shown.value).toMatchObject({ posture: { latest: { id: 3 } } });

  const guest = start({ isGuest: true });
  await guest.clock.advance(0);
  expect(guest.reports.load).not.toHaveBeenCalled();
});
