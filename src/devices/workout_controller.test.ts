import { expect, test } from 'vitest';
import { MemoryDisk } from '../platform/fake/memory_disk';
import { KTB28Controller, ktb28Reports } from './kinds/ktb28_controller';
import { RopeController } from './kinds/rope_controller';
import { ropeReports } from './kinds/rope_protocol';
import { connected } from './simulated/connected';
import { SimulatedRope } from './simulated/rope';
import { SimulatedDevice } from './simulated/simulated_device';
import { nothingCounted, WorkoutMeter, type Workout } from './workout';

test('whoever signs in next finds and files nothing of a workout with which the device goes on', async () => {
  const { clock, device, controller, backend, user, workouts } = await connected(
    'ktd_28',
    KTB28Controller,
    () => new SimulatedDevice('ktd_28'),
  );
  const { value: lan } = user.userData;
  device.say('F55F070102000500');
  user.userData.value = { ...lan, userId: null };
  device.drop();

  user.userData.value = { ...lan, userId: 8 };
  expect(controller.state.value.count).toBe(0);
  await controller.link();
  await clock.advance(500);
  device.say('F55F070102000500');
  device.say('F55F070102000700');
  device.drop();
  expect(backend.requests.map(({ exerciseNumber }) => exerciseNumber)).toEqual([2]);

  user.userData.value = lan;
  await workouts.sendUnsent();
  expect(backend.requests.map(({ exerciseNumber }) => exerciseNumber)).toEqual([2, 5]);
});

const rope = (state: number, count: number) => {
  const others = { speed: 0, interruptCount: 0, currentJumps: 0, target: 0, mode: 1 };
  return ropeReports.write('status', { ...others, state, time: count, count });
};
const swings = (count: number) => [
  ktb28Reports.write('count', { count }),
  ktb28Reports.write('time', { seconds: count }),
];

test.each([
  ['a heavier person', 'rope', RopeController, [rope(1, 1000)], [rope(1, 1020)], 93.6, 1.56],
  ['a lighter person', 'rope', RopeController, [rope(1, 1000)], [rope(1, 1020)], 46.8, 0.78],
  ['a heavier person', 'ktd_28', KTB28Controller, swings(1000), swings(1020), 90, 2],
] as const)(
  '%s who goes on with the last one’s workout burns only what they do (%s)',
  async (_, kind, Controller, before, after, weight, kcal) => {
    const all = await connected<RopeController | KTB28Controller, SimulatedDevice>(
      kind,
      Controller,
      () => new SimulatedDevice(kind),
    );
    const { clock, device, controller, user, uploaded } = all;
    const { value: lan } = user.userData;
    for (const report of before) device.say(report);
    user.userData.value = { ...lan, userId: null };
    device.drop();
    user.userData.value = { ...lan, userId: 8 };
    user.currentWeight.value = weight;
    await controller.link();
    await clock.advance(500);
    for (const report of after) device.say(report);
    device.drop();
    expect(uploaded()).toEqual([[20, 20, expect.closeTo(kcal)]]);
  },
);

test.each<[string, Workout, Partial<Workout>[], Workout]>([
  [
    'a lighter person’s calories',
    { count: 300, time: 300, kcal: 17.5 },
    [{ count: 320, time: 320, kcal: 16 }],
    { count: 20, time: 20, kcal: 1 },
  ],
  [
    'a time that begins anew while the count goes on',
    nothingCounted,
    [
      { count: 800, time: 600, kcal: 40 },
      { time: 0, kcal: 40 },
      { count: 820, time: 10, kcal: 41 },
    ],
    { count: 820, time: 610, kcal: 41 },
  ],
])('the meter understands %s', (_, before, readings, rest) => {
  const filed: Workout[] = [];
  const meter = new WorkoutMeter((workout) => filed.push(workout));
  meter.goOnFrom(before);
  for (const reading of readings) meter.read(reading);
  meter.file();
  expect(filed).toEqual([rest]);
});

test('whoever signs in next is shown no sheet of a workout that ended meanwhile', async () => {
  const { clock, device, controller, user, navigator } = await connected(
    'rope',
    RopeController,
    () => new SimulatedDevice('rope'),
  );
  const { value: lan } = user.userData;
  device.say(rope(1, 12));
  user.userData.value = { ...lan, userId: null };
  device.drop();
  user.userData.value = { ...lan, userId: 8 };
  await controller.link();
  await clock.advance(500);
  device.say(rope(0, 12));
  expect(navigator.top.value?.name).toBe('/main-page');
});

test('whoever goes on with a lighter person’s workout after the app was ended burns only what they do', async () => {
  const disk = new MemoryDisk();
  const open = () => connected('rope', RopeController, () => new SimulatedDevice('rope'), disk);
  const { device, user } = await open();
  user.userData.value = { ...user.userData.value, userId: 8 };
  user.currentWeight.value = 31.2;
  device.say(rope(1, 1000));

  const { device: again, uploaded } = await open();
  again.say(rope(1, 1020));
  again.drop();
  expect(uploaded()).toEqual([[20, 20, 1.04]]);
});

test('after the app was ended in the middle of a workout, only its person finds it again', async () => {
  const disk = new MemoryDisk();
  const open = () => connected('rope', RopeController, () => new SimulatedDevice('rope'), disk);
  const { clock, device, user } = await connected('rope', RopeController, (time) => new SimulatedRope(time), disk);
  const figures = async () => {
    const { workState, count } = (await open()).controller.state.value;
    return [workState, count];
  };
  device.change({ state: 1, time: 10, count: 12 });
  expect(await figures()).toEqual(['ON', 12]);

  user.userData.value = { ...user.userData.value, userId: 8 };
  device.change({ state: 1, time: 20, count: 30 });
  await clock.advance(0);
  expect(await figures()).toEqual(['STOP', 0]);
});
