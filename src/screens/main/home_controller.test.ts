import { signal } from '@preact/signals';
import { expect, test, vi } from 'vitest';
import * as z from 'zod/mini';
import { noUser } from '../../backend/login_response';
import { rxPlan } from '../../backend/redeem_plans';
import { rxTrainingReportItem } from '../../backend/redeem_reports';
import type { Reply } from '../../backend/reply';
import { translate } from '../../l10n/translate';
import { Broadcast } from '../../platform/broadcast';
import { FakeClock } from '../../platform/fake/clock';
import { FakeHistory } from '../../platform/fake/history';
import { MemoryDisk } from '../../platform/fake/memory_disk';
import { MemoryFiles } from '../../platform/fake/memory_files';
import { FakeNotifications } from '../../platform/fake/notifications';
import { FakePedometer } from '../../platform/fake/pedometer';
import { localDateTime } from '../../platform/local_time';
import { Navigator } from '../../platform/navigator';
import { settings } from '../../platform/settings';
import { StorageService } from '../../platform/storage_service';
import { AppStore } from '../../stores/app_store';
import { ClassroomReports } from '../../stores/classroom_reports';
import type { KnownPlans } from '../../stores/training_plans';
import { UserStore } from '../../stores/user_store';
import { HomeController } from './home_controller';
import { StepCounter } from './step_counter';

const sent = <T>(data: T): Reply<T> => ({ ok: true, data });
const lost = { ok: false, why: 'offline', message: '', code: -1 } as const;
const kg = (bodyWeight: string) => sent([{ adc: 0, bodyWeight, weighingDate: 0 }]);

const posturePlan: Reply<KnownPlans> = sent({ plans: [], current: z.parse(rxPlan, { name: 'Posture' }) });

async function start({
  phone = '13800138000',
  asksFirst = false,
  mayAsk = signal(true),
  plan = posturePlan,
  pedometer = new FakePedometer(),
} = {}) {
  const disk = new MemoryDisk();
  const storage = await StorageService.open(disk);
  const navigator = new Navigator(new FakeHistory());
  void navigator.push('/main-page');
  const user = new UserStore(storage, navigator);
  await user.updateUserData({ ...noUser, userId: 7, phone, token: 'token' });
  user.saveCurrentWeight(73); // As after the form for newcomers
  const app = new AppStore(storage);
  if (!asksFirst) app.saveIsFirstUseNotification();

  const clock = new FakeClock();
  const report = z.parse(rxTrainingReportItem, { startedAt: localDateTime(clock.now()), durationSec: 600, kcal: 50 });
  const classroom = { discover: vi.fn(async () => sent({ categories: [], intro: null })) };
  const plans = { load: vi.fn(async () => plan) };
  const trainingReportList = vi.fn(async () => sent([report]));
  const reports = new ClassroomReports({ trainingReportList, deleteTrainingReport: vi.fn() }, new MemoryFiles(), user);
  const profile = {
    queryInitialBodyWeight: vi.fn(async () => kg('72')),
    queryBodyWeight: vi.fn(async (): Promise<ReturnType<typeof kg>> => kg('70.4')),
  };
  const isOnline = signal(true);
  const isChosen = signal(true);
  const reportTaken = new Broadcast<void>();
  const notification = { sendByid: vi.fn() };
  const steps = new StepCounter({ storage, pedometer, notification, navigator, user, clock });
  const updates = { upgrade: vi.fn(async () => {}) };
  const home = new HomeController(
    {
      user,
      app,
      home: { index: async () => sent(null) },
      classroom,
      plans,
      reports,
      reportTaken,
      profile,
      notifications: new FakeNotifications(false),
      navigator,
      connectivity: { isOnline },
      clock,
      mayAsk,
      isChosen,
    },
    steps,
    updates as never,
  );
  home.onInit();
  void home.onReady();
  await clock.advance(0);
  const net = { plans, trainingReportList, reportTaken, profile, updates };
  return { home, user, app, disk, navigator, clock, ...net, isOnline, isChosen, pedometer };
}

test('plan, figures and weights are shown, and stay when a later load fails', async () => {
  const { home, plans, clock, isOnline } = await start();
  const shown = () => [home.currentPlan.value?.name, home.figures.value?.weekReportCount, home.subtracted.value];
  expect(shown()).toEqual(['Posture', 1, '2']);

  plans.load.mockResolvedValue(lost);
  isOnline.value = false;
  isOnline.value = true;
  await clock.advance(0);
  expect(plans.load).toHaveBeenCalledTimes(2);
  expect(shown()).toEqual(['Posture', 1, '2']);
});

test('choosing the tab loads anew after a failure or a first weighing, and only then', async () => {
  const { home, user, plans, clock, isChosen } = await start({ plan: lost });
  const choose = () => {
    isChosen.value = false;
    isChosen.value = true;
    return clock.advance(0);
  };
  expect([home.planState.value, home.currentPlan.value]).toEqual(['failed', undefined]);
  plans.load.mockResolvedValue(sent({ plans: [], current: null }));
  await choose();
  await choose();
  expect([home.planState.value, plans.load.mock.calls.length]).toEqual(['shown', 2]);

  user.initWeight.value = -1;
  expect(home.subtracted.value).toBe('--');
  await choose();
  expect(home.subtracted.value).toBe('2');
});

test('for guests nothing of a person is asked', async () => {
  const { home, trainingReportList } = await start({ phone: settings.guestPhone });
  expect(trainingReportList).not.toHaveBeenCalled();
  expect([home.currentPlan.value, home.figures.value]).toEqual([
    undefined,
    { weekReportCount: 0, totalReportCount: 0, todayTrainingMinutes: undefined, todayTrainingKcal: undefined },
  ]);
});

test('after a training, and on the next day, plan and figures are loaded anew', async () => {
  const { home, plans, navigator, clock } = await start();
  void navigator.push('/redeem_favorite');
  navigator.back();
  expect(plans.load).toHaveBeenCalledTimes(1);
  void navigator.push('/redeem_course', { courseCode: 'KT001' });
  navigator.back();
  expect(plans.load).toHaveBeenCalledTimes(2);

  await clock.advance(86_400_000);
  expect(plans.load).toHaveBeenCalledTimes(3);
  expect(home.figures.value).toMatchObject({ totalReportCount: 1, todayTrainingMinutes: undefined });

  plans.load.mockResolvedValueOnce(lost);
  await clock.advance(86_400_000);
  expect([home.planState.value, home.currentPlan.value]).toEqual(['failed', undefined]); // Not yesterday's task.
});

test('on a phone that slept until the next day the steps begin anew, also if its connection is back first', async () => {
  const { home, clock, pedometer, isOnline } = await start();
  pedometer.walk(500);
  vi.spyOn(clock, 'now').mockReturnValue(clock.now() + 86_400_000);
  isOnline.value = false;
  isOnline.value = true;
  await clock.advance(60_000);
  expect(home.steps.todaySteps.value).toBe(0);
});

test('a report that reaches the classroom late is counted; while a training is open, that waits for its end', async () => {
  const { trainingReportList, reportTaken, navigator, clock } = await start();
  const loadsAfter = async (change: () => unknown) => {
    change();
    await clock.advance(0);
    return trainingReportList.mock.calls.length;
  };
  expect(await loadsAfter(reportTaken.add)).toBe(2);
  void navigator.push('/pose_comparison', {});
  expect(await loadsAfter(reportTaken.add)).toBe(2);
  expect(await loadsAfter(() => navigator.back())).toBe(3);
});

test('nothing of a person is stored after they have signed out', async () => {
  const { home, user, disk, pedometer, profile, isOnline, clock } = await start();
  pedometer.walk(500);
  let answerLate!: (reply: ReturnType<typeof kg>) => void;
  profile.queryBodyWeight.mockReturnValueOnce(new Promise((resolve) => (answerLate = resolve)));
  isOnline.value = false;
  isOnline.value = true;

  await user.logout();
  pedometer.walk(20);
  answerLate(kg('70.4'));
  await clock.advance(120_000);
  expect([...disk.written.keys()].filter((key) => /STEP|WEIGHT/.test(key))).toEqual([]);
  home.onClose();
  expect(clock.pending).toBe(0);
});

test.each([
  ['agrees', true, true],
  ['refuses', false, false],
  ['pulls the question down', undefined, false],
])('whoever %s to notifications has their steps counted', async (_, answer, isEnabled) => {
  const { app, navigator, pedometer } = await start({ asksFirst: true });
  expect(pedometer.isWatched).toBe(false);
  navigator.top.value!.close(answer as never);
  await vi.waitFor(() => expect(pedometer.isWatched).toBe(true));
  expect([app.enableNotification.value, app.isFirstUseNotification.value]).toEqual([isEnabled, false]);
});

test('a new version is offered once both questions are answered', async () => {
  const { navigator, clock, updates } = await start({ asksFirst: true, pedometer: new FakePedometer('refused') });
  for (const title of ['notificationPermissionRequest', 'permissionRequestLetter'] as const) {
    expect(navigator.top.value!.arguments).toMatchObject({ title: translate(title) });
    expect(updates.upgrade).not.toHaveBeenCalled();
    navigator.back();
    await clock.advance(0);
  }
  expect(updates.upgrade).toHaveBeenCalledOnce();
});

test('nothing is asked while newcomers say who they are', async () => {
  const mayAsk = signal(false);
  const { navigator, clock } = await start({ asksFirst: true, mayAsk });
  expect(navigator.top.value!.name).toBe('/main-page');
  mayAsk.value = true;
  await clock.advance(0);
  expect(navigator.top.value!.name).toBe('KoBottomComfirmDialog');
});

test('who signs out at the first question is not asked the next one on the login page', async () => {
  const { user, navigator, clock } = await start({ asksFirst: true });
  await user.logout();
  await clock.advance(0);
  expect(navigator.stack.value.map(({ name }) => name)).toEqual(['/login']);
});
