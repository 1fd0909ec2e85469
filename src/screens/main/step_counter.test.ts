import { signal } from '@preact/signals';
import { expect, test, vi } from 'vitest';
import { noUser } from '../../backend/login_response';
import { FakeClock } from '../../platform/fake/clock';
import { FakeHistory } from '../../platform/fake/history';
import { MemoryDisk } from '../../platform/fake/memory_disk';
import { FakePedometer } from '../../platform/fake/pedometer';
import { localDay } from '../../platform/local_time';
import { Navigator } from '../../platform/navigator';
import { StorageService } from '../../platform/storage_service';
import { removedAtLogout } from '../../platform/stored_keys';
import { StepCounter } from './step_counter';

const dayMs = 86_400_000;

interface Start {
  disk?: MemoryDisk;
  clock?: FakeClock;
  pedometer?: FakePedometer;
  goalStepCount?: string;
}

/** What a start of the app finds and counts. */
async function start({ disk = new MemoryDisk(), clock = new FakeClock(), pedometer, goalStepCount }: Start = {}) {
  const walker = pedometer ?? new FakePedometer();
  const navigator = new Navigator(new FakeHistory());
  void navigator.push('/main-page');
  const notification = { sendByid: vi.fn() };
  const steps = new StepCounter({
    storage: await StorageService.open(disk),
    pedometer: walker,
    notification,
    navigator,
    user: { userData: signal({ ...noUser, goalStepCount: goalStepCount ?? null }) },
    clock,
  });
  steps.initStepData();
  void steps.checkStepPermission();
  await clock.advance(0);
  return { steps, disk, clock, pedometer: walker, navigator, notification };
}

const history = (disk: MemoryDisk) => JSON.parse((disk.written.get('STEP_HISTORY') as string) ?? '{}');

test('steps are counted from the first count of the day, kept between runs, and put away after midnight', async () => {
  const first = await start();
  first.pedometer.walk(1200);
  expect(first.steps.todaySteps.value).toBe(1200);
  expect(first.notification.sendByid).toHaveBeenLastCalledWith('今日步数: 1200 步', '步行：0.8 km · 52.2 kcal');
  const firstDay = localDay(first.clock.now());
  first.steps.onClose();

  const second = await start(first);
  second.pedometer.walk(300);
  expect(second.steps.todaySteps.value).toBe(1500);

  // The app stays open over night. Its next step belongs to the new day.
  await second.clock.advance(dayMs);
  second.pedometer.walk(1);
  second.pedometer.walk(40);
  expect(second.steps.todaySteps.value).toBe(40);
  expect(history(second.disk)).toEqual({ [firstDay]: 1500 });
});

test('a new day that is begun twice before its first step begins at 0', async () => {
  const first = await start();
  first.pedometer.walk(4321);
  first.steps.onClose();
  await first.clock.advance(dayMs);

  for (const _ of [1, 2]) {
    const again = await start({ ...first, pedometer: new FakePedometer('refused') });
    again.steps.onClose();
  }
  const { steps, disk } = await start(first);
  expect(steps.todaySteps.value).toBe(0);
  expect(Object.values(history(disk))).toEqual([4321]);
});

test('after a restart of the phone the day begins anew', async () => {
  const { steps, pedometer } = await start({ pedometer: new FakePedometer('allowed', 'allowed', 5000) });
  pedometer.walk(1200);
  pedometer.restart(300);
  expect(steps.todaySteps.value).toBe(0);
  pedometer.walk(10);
  expect(steps.todaySteps.value).toBe(10);
});

test.each([
  [undefined, 4000, 0.5],
  ['', 4000, 0.5],
  ['many', 4000, 0.5],
  ['0', 4000, 0.5],
  ['2000', 1000, 0.5],
  ['2000', 5000, 1],
])('of a goal of %s, %i steps are %d', async (goalStepCount, taken, progress) => {
  const { steps, pedometer } = await start({ goalStepCount });
  expect([steps.distanceKmStr.value, steps.calorieStr.value]).toEqual(['--', '--']);
  pedometer.walk(taken);
  expect(steps.progress.value).toBe(progress);
});

test.each([
  ['agrees', true, 'allowed', 1, 'allowed', true],
  ['agrees, but the phone refuses', true, 'refused', 1, 'refused', false],
  ['refuses', false, 'allowed', 0, 'refused', false],
  ['pulls the question down', undefined, 'allowed', 0, 'refused', false],
] as const)('whoever %s', async (_, answer, phone, asked, access, isWatched) => {
  const pedometer = new FakePedometer('refused', phone);
  const { steps, navigator } = await start({ pedometer });
  expect(navigator.top.value?.name).toBe('KoBottomComfirmDialog');
  navigator.top.value!.close(answer as never);
  await vi.waitFor(() => expect([pedometer.asked, steps.stepPermission.value]).toEqual([asked, access]));
  expect(pedometer.isWatched).toBe(isWatched);
});

test('a start asks each person once, whatever they answer; a tap asks again', async () => {
  const isAsking = ({ navigator }: { navigator: Navigator }) => navigator.top.value?.name === 'KoBottomComfirmDialog';
  const pedometer = new FakePedometer('refused', 'refused');
  const first = await start({ pedometer });
  first.navigator.top.value!.close(true as never);
  await vi.waitFor(() => expect(pedometer.asked).toBe(1));
  const second = await start(first);
  expect([isAsking(first), isAsking(second)]).toEqual([false, false]);
  void second.steps.requestStepPermission();
  expect(isAsking(second)).toBe(true);

  await (await StorageService.open(first.disk)).removeKey(...removedAtLogout);
  expect(isAsking(await start(first))).toBe(true);
});

test('nobody is asked where there is no sensor', async () => {
  const { steps, navigator } = await start({ pedometer: new FakePedometer('missing') });
  expect([navigator.top.value?.name, steps.stepPermission.value]).toEqual(['/main-page', 'missing']);
});
