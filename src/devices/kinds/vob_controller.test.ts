import { beforeEach, expect, test } from 'vitest';
import { MemoryDisk } from '../../platform/fake/memory_disk';
import type { Route } from '../../platform/navigator';
import { connected } from '../simulated/connected';
import { SimulatedDevice } from '../simulated/simulated_device';
import { SimulatedVOB } from '../simulated/vob';
import { VOBController } from './vob_controller';

let all: Awaited<ReturnType<typeof connect>>;
/** One that says only what a test makes it say */
const connect = () => connected('vob', VOBController, () => new SimulatedDevice('vob'));
/** One that runs and counts by itself */
const simulated = () => connected('vob', VOBController, (time) => new SimulatedVOB(time));
const state = () => all.controller.state.value;
/** What it was told since the last time */
const heard = () => all.device.heard.splice(0);
const choose = (index: number) => (all.navigator.top.value as Route<'KoSelectDialog'>).close(index);

beforeEach(async () => {
  all = await connect();
});

test('a connected machine is asked for battery, gears and type', async () => {
  const { clock, device, spoken } = all;
  expect(heard()).toEqual(['aa55020200fd', 'aa55021101ed', 'aa55020401fa', 'aa55020400fb']);
  device.say('55AA020B1000');
  device.say('55AA02025F00');
  device.say('55AA06074755564F42FF');
  await clock.advance(0);
  const hostile = ['', '55AA', '55AA020B', '55AA0D0403100', '55AA0D04050A000000', 'FFFFFF07414243', '55AA020B0000'];
  for (const hex of hostile) device.say(hex.slice(0, hex.length & ~1));
  expect([state().battery, state().gear, state().count]).toEqual([95, 0, 0]);
  void all.controller.chooseGear();
  expect((all.navigator.top.value as Route<'KoSelectDialog'>).arguments.items).toHaveLength(16);

  device.say('55AA0D04050A000F005A000000000001FF');
  expect(state()).toMatchObject({ workState: 'ON', mode: 'FREEDOM', gear: 5, time: 10, count: 15, speed: 90 });
  expect([all.controller.kcal, spoken]).toEqual([expect.closeTo(0.78), []]);
});

test('a speed programme shifts up each minute, also after a pause, until someone else shifts', async () => {
  const { clock, controller, device } = all;
  heard();
  void controller.chooseMode('LOW_SPEED');
  await clock.advance(1500);
  expect([heard(), state().workState]).toEqual([['aa55021101ed', 'aa550403010000f9', 'aa5503020101fa'], 'ON']);
  device.say('55AA0D04013D0028003C000000000001FF');
  await clock.advance(100);
  expect(heard()).toEqual(['aa5503020102f9']);

  controller.ask('PAUSE');
  await clock.advance(1500);
  device.say('55AA0D04003E0029003C000000000001FF');
  controller.ask('ON');
  await clock.advance(500);
  device.say('55AA0D04003E0029003C000000000001FF'); // The rope doesn't turn yet.
  expect([heard(), state().mode]).toEqual([['aa5503020100fb', 'aa5503020102f9'], 'LOW_SPEED']);

  await clock.advance(1000);
  device.say('55AA0D0406400030003C000000000001FF');
  expect([state().mode, state().gear, state().count]).toEqual(['FREEDOM', 6, 48]);
});

test('a speed programme begins with its first gear, however long the machine has run', async () => {
  const { clock, controller } = await simulated();
  controller.updateProgress(3);
  await clock.advance(200_000);
  void controller.chooseMode('HEIGHT_SPEED');
  const gearAfter = async (seconds: number) => {
    await clock.advance(seconds * 1000);
    return controller.state.value.gear;
  };
  expect([await gearAfter(30), await gearAfter(60)]).toEqual([7, 8]);
  controller.changeWorkState('STOP');
  await clock.advance(5000);
  void controller.chooseMode('LOW_SPEED'); // Another workout
  expect([await gearAfter(30), controller.state.value.time]).toEqual([1, 30]);
});

test('a timed workout ends when its time is reached or passed', async () => {
  const { clock, controller, device, uploaded } = all;
  heard();
  void controller.chooseMode('TIME');
  choose(4);
  await clock.advance(1500);
  expect(heard()).toEqual(['aa55021101ed', 'aa550403022c01cb', 'aa5503020103f8']);
  device.say('55AA0D04034B0064003C0000002C0102FF');
  expect([controller.timeStr.value, state().workState]).toEqual(['00:03:45', 'ON']);
  for (let times = 0; times < 3; times++) device.say('55AA0D04032D0190013C0000002C0102FF'); // 301 seconds
  expect([state().workState, uploaded()]).toEqual(['STOP', [[301, 400, expect.closeTo(20.8)]]]);
});

test('what the machine clears, with or without telling, is uploaded once', async () => {
  const { clock, controller, device, uploaded } = all;
  device.say('55AA0D0403640064003C000000000001FF');
  device.say('55AA0D04030200FA003C000000000001FF'); // 250
  device.say('55AA0D0403010000003C000000000001FF');
  device.say('55AA0D0403140014003C000000000001FF');
  controller.disconnect();
  await controller.link();
  await clock.advance(500);
  device.say('55AA0D0403150016003C000000000001FF');
  expect([state().count, state().time]).toEqual([2, 1]);
  controller.ask('STOP');
  (all.navigator.top.value as Route<'KoBottomComfirmDialog'>).close(true);
  await clock.advance(100);
  expect(uploaded().map(([, count]) => count)).toEqual([250, 20, 2]);
  expect([heard().at(-1), all.navigator.stack.value.length]).toEqual(['aa5503020100fb', 1]);
});

test('after a reconnection it is timed anew: the page goes on counting from where it began', async () => {
  const { clock, controller, device } = all;
  device.say('55AA0D0403640064003C000000000001FF'); // 100 s, 100 jumps
  controller.disconnect();
  await controller.link();
  await clock.advance(500);
  device.say('55AA0D040369006E003C000000000001FF'); // 105 s, 110
  device.say('55AA0D0403010070003C0000002C0102FF'); // 1 s, 112
  expect([state().count, state().time]).toEqual([12, 1]);
});

test('the app is ended again and again while the machine runs: each jump is uploaded once', async () => {
  const disk = new MemoryDisk();
  const open = () => connected('vob', VOBController, () => new SimulatedDevice('vob'), disk);
  const counts: (number | undefined)[] = [];
  for (const figures of ['0A000C00', '14001900', '1E002800']) {
    const { device, workouts, uploaded } = await open();
    await workouts.sendUnsent();
    device.say(`55AA0D0403${figures}3C000000000001FF`); // 12, 25 and 40 jumps
    counts.push(...uploaded().map(([, count]) => count));
  }
  const { device, workouts, uploaded } = await open();
  await workouts.sendUnsent();
  counts.push(...uploaded().map(([, count]) => count));
  expect([counts, device.heard]).toEqual([
    [12, 13, 15],
    ['aa55020200fd', 'aa55020401fa', 'aa55020400fb'],
  ]); // No reset
});

test('the rope turns on while the machine is out of reach: every jump counts', async () => {
  const { clock, controller, device, uploaded } = await simulated();
  controller.updateProgress(4);
  await clock.advance(10_000);
  device.drop();
  await clock.advance(60_000);
  await controller.link();
  await clock.advance(5000);
  controller.changeWorkState('STOP');
  expect(uploaded().map(([, count]) => count)).toEqual([10, 65]);
});

test('the rope is stopped while the machine is out of reach: the workout is over', async () => {
  const { clock, controller, device, uploaded } = await simulated();
  controller.updateProgress(1);
  await clock.advance(10_000);
  device.isAway = true;
  await clock.advance(60_000);
  device.buttons['Gear −']!();
  device.isAway = false;
  await controller.link();
  await clock.advance(2000);
  expect([controller.state.value.workState, uploaded().map(([, count]) => count)]).toEqual(['STOP', [10, 60]]);
});

test('an end that the machine never hears of loses no jump', async () => {
  const { clock, controller, device, uploaded } = await simulated();
  controller.updateProgress(1);
  await clock.advance(5000);
  device.isDeaf = true;
  controller.changeWorkState('STOP');
  await clock.advance(3000);
  device.isDeaf = false;
  controller.changeWorkState('STOP');
  await clock.advance(3000);
  expect(uploaded().reduce((sum, [, count]) => sum + count!, 0)).toBe(8);
});

test('a start that the machine never hears of uploads nothing of the workout before it', async () => {
  const { clock, controller, device, uploaded } = await simulated();
  controller.updateProgress(1);
  await clock.advance(20_000);
  controller.changeWorkState('STOP');
  await clock.advance(3000);
  device.isDeaf = true;
  controller.ask('ON');
  await clock.advance(500);
  device.drop();
  device.isDeaf = false;
  await controller.link();
  await clock.advance(3000);
  expect(uploaded().map(([, count]) => count)).toEqual([20]);
});

test('started on the page, the simulated machine runs', async () => {
  const { clock, controller, device } = await simulated();
  controller.updateProgress(8);
  await clock.advance(10_000);
  const { workState, gear, count } = controller.state.value;
  expect([workState, gear, count > 10]).toEqual(['ON', 8, true]);
  device.buttons['Gear −']!();
  expect(controller.state.value.gear).toBe(7);
});
