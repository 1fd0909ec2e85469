import { expect, test } from 'vitest';
import { kindOf, type Profile } from '../catalogue';
import { connected } from '../simulated/connected';
import { SimulatedHorizontalbar, SimulatedOlderHorizontalbar } from '../simulated/horizontalbar';
import { SimulatedDevice } from '../simulated/simulated_device';
import { HorizontalbarController } from './horizontalbar_controller';

const [newerProfile, olderProfile] = kindOf('horizontalbar').profiles;
/** They say only what a test has them say. */
const silent = (profile: Profile) =>
  connected('horizontalbar', HorizontalbarController, () => new SimulatedDevice('horizontalbar', [profile]));
const newer = () => silent(newerProfile!);
const older = () => silent(olderProfile!);

/** A report of the newer bar: free mode, if nothing else is said */
const status = (state: string, time: string, count: string, mode = '01', target = '0000') =>
  `55AA1104${state}${time}${count}000000000000${target}${mode}00`;

test('the newer bar gets clock and mode with its first word, once for each connection', async () => {
  const { clock, device, controller } = await newer();
  expect(device.heard.splice(0)).toEqual(['aa55021101ed']);
  device.say('55AA02025F00');
  device.say('55AA02026000');
  await clock.advance(500);
  expect(device.heard.splice(0)).toEqual(['aa55060100806f5b6947', 'aa55020307f5', 'aa550403010000f9']);
  expect(controller.state.value).toMatchObject({ isAA55: true, battery: 96 });

  controller.ask('ON');
  device.say(status('02', '0500', '0300'));
  controller.ask('ON');
  controller.ask('PAUSE'); // It pauses already.
  await clock.advance(500);
  expect(device.heard.splice(0)).toEqual(['f55f06020200a2', 'aa55021101ed', 'f55f06020200a2', 'aa55020305f7']);
  controller.changeWorkState('STOP');
  await clock.advance(500);
  expect([device.heard, controller.state.value.workState]).toEqual([['f55f06020200a2', 'aa55020306f6'], 'PAUSE']);
});

test.each([
  ['newer', SimulatedHorizontalbar],
  ['older', SimulatedOlderHorizontalbar],
])('the %s bar is at rest after its greeting until somebody starts it, however soon', async (_, Simulated) => {
  const { clock, device, controller } = await connected(
    'horizontalbar',
    HorizontalbarController,
    (time): SimulatedHorizontalbar | SimulatedOlderHorizontalbar => new Simulated(time),
  );
  const seen = new Set<string>();
  controller.state.subscribe(({ workState }) => seen.add(workState));
  const connectAgain = async () => {
    device.drop();
    await controller.link();
  };
  for (const ms of [0, 30, 90, 110, 200]) {
    await connectAgain();
    await clock.advance(ms);
    device.charge(80); // It may say something before it is greeted.
    await clock.advance(1000);
  }
  expect([...seen]).toEqual(['STOP']);

  for (const ms of [0, 50, 120, 200, 300, 400]) {
    await connectAgain();
    await clock.advance(ms);
    controller.ask('ON');
    await clock.advance(1000);
    device.count(3);
    expect([ms, controller.state.value]).toEqual([ms, expect.objectContaining({ workState: 'ON', count: 3 })]);
    controller.changeWorkState('STOP');
    await clock.advance(500);
  }
});

test('countdowns of the newer bar', async () => {
  const { device, controller } = await newer();
  device.say(status('01', '2D00', '0300', '03', '0A00'));
  expect([controller.countStr.value, controller.timeStr.value]).toEqual(['7', '00:00:45']);
  device.say(status('01', '2D00', '0300', '02', '7800'));
  expect([controller.countStr.value, controller.timeStr.value]).toEqual(['3', '00:01:15']);
  const before = controller.state.value;
  for (const hex of [
    '',
    '55AA11',
    '55AA1104012D0003',
    status('07', '2D00', '0300'),
    status('01', '2D00', '0300', '09'),
  ]) {
    device.say(hex);
  }
  expect(controller.state.value).toBe(before);
});

test.each([
  ['ended', status('00', '2000', '0C00'), [[32, 12]], 'CustomSportDialog'],
  ['begun anew', status('01', '0000', '0000'), [[31, 12]], '/main-page'],
  ['another mode', status('01', '0000', '0000', '02', '3C00'), [[31, 12]], '/main-page'],
])('a workout on the newer bar is uploaded once when it is %s', async (_, hex, requests, page) => {
  const { device, uploaded, navigator } = await newer();
  device.say(status('01', '1F00', '0C00'));
  device.say(hex);
  device.drop();
  expect([uploaded().map(([time, count]) => [time, count]), navigator.top.value?.name]).toEqual([requests, page]);
});

test('what a bar still says of a workout that was cut off is not uploaded again', async () => {
  const { clock, device, uploaded, controller } = await newer();
  device.say(status('01', '1F00', '0C00'));
  device.drop();
  await controller.link();
  device.say(status('01', '2000', '0C00'));
  await clock.advance(500);
  device.say(status('01', '0000', '0000'));
  expect(uploaded()).toEqual([[31, 12, expect.closeTo(0.624)]]);
});

test('the older bar', async () => {
  const { clock, device, controller, uploaded, navigator } = await older();
  expect(device.heard.splice(0)).toEqual(['f55f060502000162']);
  controller.switchLimit(2);
  controller.work();
  await clock.advance(500);
  expect(device.heard).toEqual(['f55f060402000262', 'f55f06100200016d']);

  device.say('F55F07100200016E');
  device.say('F55F070202000000'); // A minute has passed: nothing is left.
  device.say('F55F070302000100');
  device.say('F55F071002000400');
  expect([controller.timeStr.value, controller.state.value.workState]).toEqual(['00:00:00', 'ON']);
  device.say('F55F071002000200');
  navigator.top.value!.close();
  device.say('F55F071002000100'); // Another single pull-up
  device.say('F55F070302000100');
  device.say('F55F070702005000');
  device.say('F55F070602000000'); // Switched off in the middle
  expect(uploaded().map(([time, count]) => [time, count])).toEqual([
    [60, 1],
    [0, 1],
  ]);
  expect([controller.deviceState.value, controller.state.value.battery]).toEqual(['DISCONNECTED', 80]);
});

test('a workout of nothing has no sheet, though the link was lost in the one before', async () => {
  const { clock, device, controller, navigator } = await connected(
    'horizontalbar',
    HorizontalbarController,
    (time) => new SimulatedOlderHorizontalbar(time),
  );
  device.buttons['Start / end']();
  device.count(3);
  for (let time = 0; time < 2; time++) {
    device.drop();
    await controller.link();
    await clock.advance(500);
  }
  device.buttons['Start / end']();
  navigator.back();
  await clock.advance(500);
  device.buttons['Start / end']();
  device.buttons['Start / end']();
  expect(navigator.top.value?.name).toBe('/main-page');
});

test('each generation goes through a workout', async () => {
  const first = await connected('horizontalbar', HorizontalbarController, (time) => new SimulatedHorizontalbar(time));
  first.device.charge(88);
  await first.clock.advance(500);
  expect(first.controller.state.value.workState).toBe('STOP');
  first.controller.ask('ON');
  await first.clock.advance(3000);
  first.device.count(4);
  first.controller.ask('PAUSE');
  await first.clock.advance(500);
  expect(first.controller.state.value.workState).toBe('PAUSE');
  first.controller.changeWorkState('STOP');
  first.controller.changeWorkState('STOP');
  await first.clock.advance(500);
  expect([first.uploaded().length, first.navigator.stack.value.length]).toEqual([1, 2]);

  const second = await connected(
    'horizontalbar',
    HorizontalbarController,
    (time) => new SimulatedOlderHorizontalbar(time),
  );
  second.controller.switchLimit(1);
  second.controller.ask('ON');
  await second.clock.advance(2000);
  second.device.count(3);
  await second.clock.advance(30_000);
  expect(second.uploaded()).toEqual([[30, 3, expect.closeTo(0.156)]]);
});
