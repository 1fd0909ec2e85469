import { expect, test } from 'vitest';
import { MemoryDisk } from '../../platform/fake/memory_disk';
import type { Route } from '../../platform/navigator';
import { firmwareService } from '../firmware_offers';
import { connected } from '../simulated/connected';
import { SimulatedDevice } from '../simulated/simulated_device';
import { SimulatedWheel } from '../simulated/wheel';
import { WheelController } from './wheel_controller';

test('the roller counts, the app keeps the time', async () => {
  const { clock, controller, device, navigator, spoken, uploaded } = await connected(
    'wheel',
    WheelController,
    () => new SimulatedDevice('wheel'),
  );
  const state = () => controller.state.value;
  expect(device.heard).toEqual(['f1f1ff0100007e', '54']);
  controller.ask('ON');
  await clock.advance(5000);
  expect(device.heard.slice(2)).toEqual(['590000', '54']);
  for (const hex of ['5400000015', '540000', '54000020', '', '5500000020', 'F1F1FF']) device.say(hex);
  controller.ask('PAUSE');
  await clock.advance(5000);
  controller.ask('ON');
  await clock.advance(2000);
  expect([state().count, state().time, spoken]).toEqual([21, 7, [21]]);

  device.drop();
  await controller.link();
  await clock.advance(500);
  device.say('5400000064');
  await clock.advance(2500);
  expect([state().workState, state().time]).toEqual(['ON', 10]);
  expect(controller.kcal).toBeCloseTo(24.336);

  controller.ask('STOP');
  (navigator.top.value as Route<'KoBottomComfirmDialog'>).close(true);
  await clock.advance(0);
  expect([state().workState, uploaded()]).toEqual([
    'STOP',
    [
      [7, 21, expect.closeTo(5.11)],
      [3, 79, expect.closeTo(19.225)],
    ],
  ]);
});

test('a workout takes no time from one without a roll-out', async () => {
  const { clock, controller, device, uploaded } = await connected('wheel', WheelController, () => new SimulatedWheel());
  for (const rollOuts of [0, 5]) {
    controller.ask('ON');
    await clock.advance(10_000);
    device.count(rollOuts);
    controller.changeWorkState('STOP');
  }
  expect(uploaded().map(([time, count]) => [time, count])).toEqual([[10, 5]]);
});

test('a roller that hears of no start goes on counting: only what is new is uploaded', async () => {
  const { clock, controller, device, uploaded } = await connected('wheel', WheelController, () => new SimulatedWheel());
  for (const rollOuts of [10, 0, 1]) {
    controller.ask('ON');
    await clock.advance(3000);
    device.count(rollOuts);
    controller.changeWorkState('STOP');
    device.isDeaf = true;
  }
  expect(uploaded()).toEqual([
    [3, 10, expect.closeTo(2.434)],
    [3, 1, expect.closeTo(0.243)],
  ]);
});

test('a roller that begins anew in the middle of a workout', async () => {
  const { clock, controller, device, uploaded } = await connected(
    'wheel',
    WheelController,
    () => new SimulatedDevice('wheel'),
  );
  controller.ask('ON');
  for (const count of ['0C', '01', '07']) {
    await clock.advance(5000);
    device.say(`54000000${count}`);
  }
  controller.changeWorkState('STOP');
  expect(uploaded().map(([time, count]) => [time, count])).toEqual([
    [10, 12],
    [5, 7],
  ]);
});

test('the app is ended in the middle of a workout, and the roller goes on: each roll-out is uploaded once', async () => {
  const disk = new MemoryDisk();
  const open = () => connected('wheel', WheelController, () => new SimulatedDevice('wheel'), disk);
  const first = await open();
  first.controller.ask('ON');
  first.device.say('540000000C');

  const { clock, controller, device, workouts, uploaded } = await open();
  await workouts.sendUnsent();
  device.say('5400000015');
  await clock.advance(3000);
  controller.changeWorkState('STOP');
  const third = await open();
  expect(uploaded().map(([time, count]) => [time, count])).toEqual([
    [0, 12],
    [3, 9],
  ]);
  expect(third.controller.state.value.workState).toBe('STOP');
});

test('the next workout’s first roll-outs are out of reach: each counts', async () => {
  const { clock, controller, device, uploaded } = await connected('wheel', WheelController, () => new SimulatedWheel());
  for (const rollOuts of [12, 20]) {
    controller.ask('ON');
    await clock.advance(1000);
    if (rollOuts === 20) device.drop();
    device.count(rollOuts);
    await controller.link();
    await clock.advance(500);
    controller.changeWorkState('STOP');
  }
  expect(uploaded().map(([, count]) => count)).toEqual([12, 20]);
});

test('a roller that was cleared while the app was closed doesn’t go on with the time of the last workout', async () => {
  const disk = new MemoryDisk();
  const open = () => connected('wheel', WheelController, () => new SimulatedWheel(), disk);
  const first = await open();
  first.controller.ask('ON');
  await first.clock.advance(60_000);
  first.device.count(12);

  const { controller, device } = await open();
  device.count(1);
  expect(controller.state.value).toMatchObject({ workState: 'ON', count: 1, time: 0 });
});

test('it is understood on phones that write its service in capitals, and firmware isn’t taken for it', async () => {
  const { manager, controller } = await connected('wheel', WheelController, () => new SimulatedWheel());
  const [address, service] = ['bound before', '85C60010-4D69-4B6A-AFBA-FE94FDD1BEEF'];
  const message = { id: address, address, name: '', characteristic: '', service };
  manager.valueChangeController.add({ ...message, value: '5400000015' });
  manager.valueChangeController.add({ ...message, value: '5400000020', service: firmwareService.serviceTag });
  expect(controller.state.value.count).toBe(21);
});

test('whoever signs in next finds nothing of the last workout', async () => {
  const { clock, controller, device, user, uploaded } = await connected(
    'wheel',
    WheelController,
    () => new SimulatedWheel(),
  );
  const atFirst = controller.state.value;
  controller.ask('ON');
  await clock.advance(5000);
  device.count(12);
  user.userData.value = { ...user.userData.value, userId: 8 };
  device.drop();
  expect([controller.state.value, uploaded()]).toEqual([atFirst, []]);
});
