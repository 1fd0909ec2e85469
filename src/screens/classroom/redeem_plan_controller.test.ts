import { expect, onTestFinished, test, vi } from 'vitest';
import * as z from 'zod/mini';
import { rxPlan, type RxPlan } from '../../backend/redeem_plans';
import type { Reply } from '../../backend/reply';
import { FakeClock } from '../../platform/fake/clock';
import { FakeHistory } from '../../platform/fake/history';
import { MemoryDisk } from '../../platform/fake/memory_disk';
import { Navigator } from '../../platform/navigator';
import { StorageService } from '../../platform/storage_service';
import { TrainingPlans } from '../../stores/training_plans';
import { dayCount, taskOf } from './plan_texts';
import { RedeemPlanController } from './redeem_plan_controller';

const ok = <T>(data: T): Reply<T> => ({ ok: true, data });
const refused = { ok: false, why: 'refused', message: '', code: 1 } as const;
const planOf = (sent: object) => z.parse(rxPlan, sent);
const settled = () => new Promise((resolve) => setTimeout(resolve));

async function open({ isGuest = false, disk = new MemoryDisk() } = {}) {
  const backend = [planOf({ id: 1 }), planOf({ id: 2, active: 1 }), planOf({ id: 3, active: 1 })];
  const net = {
    plans: vi.fn(async () => ok([...backend])),
    planDetail: vi.fn(async (id: number): Promise<Reply<RxPlan | null>> => ok(backend.find((one) => one.id === id)!)),
    joinPlan: vi.fn(async (id: number): Promise<Reply<unknown>> => {
      backend[id - 1] = planOf({ id, active: 1 });
      return ok(null);
    }),
    checkinPlan: vi.fn(async (): Promise<Reply<unknown>> => ok(null)),
  };
  const login = { requireLoginThen: async (action: () => unknown) => void (isGuest || (await action())) };
  const navigator = new Navigator(new FakeHistory());
  void navigator.push('/redeem_plan');
  const clock = new FakeClock();
  const plans = new TrainingPlans(net, await StorageService.open(disk));
  const plan = new RedeemPlanController(net, plans, login, navigator, clock);
  onTestFinished(() => plan.onClose());
  await plan.onInit();
  const current = () => plan.overview.data.value?.current?.id;
  return { plan, plans, backend, net, navigator, clock, current };
}

test('the first plan under way is the current one, until another is chosen or joined', async () => {
  const disk = new MemoryDisk();
  const { plan, backend, current } = await open({ disk });
  expect(current()).toBe(2);
  await plan.show(backend[2]!);
  expect(current()).toBe(3);
  const later = await open({ disk });
  expect(later.current()).toBe(3);
  later.backend[2] = planOf({ id: 3 });
  expect(await later.plans.load()).toMatchObject({ data: { current: { id: 2 } } });

  await plan.join(backend[0]!);
  expect(current()).toBe(1);
});

test('a slow answer for an earlier choice changes nothing', async () => {
  const { plan, backend, net, current } = await open();
  let answer = (_late: Reply<RxPlan | null>) => {};
  net.planDetail.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)));
  const first = plan.show(backend[1]!);
  await settled();
  await plan.show(backend[2]!);
  answer(ok(backend[1]!));
  await first;
  expect(current()).toBe(3);
  await plan.load();
  expect(current()).toBe(3);
});

test('two taps check in once, and what fails leaves the page as it was', async () => {
  const { plan, backend, net, current } = await open();
  const day = { dayNo: 4 } as RxPlan['dayList'][number];
  await Promise.all([plan.checkIn(backend[2]!, day), plan.checkIn(backend[2]!, day), plan.join(backend[0]!)]);
  expect(net.checkinPlan.mock.calls).toEqual([[3, 4]]);
  expect(net.joinPlan).not.toHaveBeenCalled();
  expect(current()).toBe(3);

  net.joinPlan.mockResolvedValueOnce(refused);
  net.plans.mockClear();
  await plan.join(backend[0]!);
  expect([current(), net.plans.mock.calls.length]).toEqual([3, 0]);
  await plan.join(backend[0]!);
  expect(current()).toBe(1);
});

test('back from the course of the day the plan is loaded anew; a guest starts nothing', async () => {
  const day = { courseCode: 'KT001' } as RxPlan['dayList'][number];
  const member = await open();
  const training = member.plan.start(day);
  expect(member.navigator.top.value).toMatchObject({ name: '/redeem_course', arguments: day });
  member.navigator.back();
  await training;
  expect(member.net.plans).toHaveBeenCalledTimes(2);

  const guest = await open({ isGuest: true });
  await Promise.all([guest.plan.start(day), guest.plan.join(guest.backend[0]!)]);
  expect([guest.navigator.stack.value.length, guest.net.joinPlan.mock.calls]).toEqual([1, []]);
});

test('who left the app here yesterday finds today', async () => {
  const { plan, net, clock } = await open();
  await clock.advance(3_600_000);
  expect(net.plans).toHaveBeenCalledTimes(1);
  await clock.advance(86_400_000);
  expect(net.plans).toHaveBeenCalledTimes(2);

  net.plans.mockResolvedValue({ ok: false, why: 'offline', message: '', code: -1 });
  await clock.advance(86_400_000);
  expect([plan.overview.state.value, net.plans.mock.calls.length]).toEqual(['failed', 3]); // Told once, not each minute.
});

test('what a plan leaves out is not shown', () => {
  expect(dayCount(planOf({ todayDayNo: 3, days: 14 }))).toBe('第 3 / 14 天');
  expect(dayCount(planOf({ days: 5 }))).toBe('5 天');
  const [day, bare] = planOf({
    dayList: [{ durationMin: 8, lessonTitle: '拜日', courseTitle: '瑜伽' }, { courseTitle: '瑜伽' }],
  }).dayList;
  expect([taskOf(day!), taskOf(bare!)]).toEqual(['8 分钟 · 拜日', '瑜伽']);
});
