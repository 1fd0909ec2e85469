import { expect, test } from 'vitest';
import { MemoryDisk } from '../../platform/fake/memory_disk';
import { connected } from '../simulated/connected';
import { SimulatedMVR39 } from '../simulated/mvr39';
import { SimulatedDevice } from '../simulated/simulated_device';
import { MVR39Controller } from './mvr39_controller';

/** One that says only what a test has it say */
const silent = () => connected('mvr39', MVR39Controller, () => new SimulatedDevice('mvr39'));

const [off, standby, working] = ['F55F61000200110000', 'F55F61000200100000', 'F55F6100020001B8'];

test('what it is told depends on whether it is on', async () => {
  const { clock, device, controller: machine } = await silent();
  const heardAfter = async (act: () => void) => {
    device.heard.length = 0;
    act();
    await clock.advance(500);
    return device.heard;
  };
  expect(await heardAfter(() => machine.changeWorkState('SHUTDOWN'))).toEqual([]);
  expect(await heardAfter(() => machine.changeWorkState('WORKING'))).toEqual(['f55f6100020010c7']);
  device.say(standby);
  expect(await heardAfter(() => machine.toggleWork())).toEqual(['f55f6100020001b8']);
  device.say(working);
  expect(await heardAfter(() => machine.toggleWork())).toEqual(['f55f6100020000b7']);
  expect(await heardAfter(() => machine.togglePower())).toEqual(['f55f6100020011c8']);
  expect(await heardAfter(() => machine.changeMode(2))).toEqual(['f55f6103020002bc', 'f55f6104020500c0']);
  expect(await heardAfter(() => machine.changeMode(0))).toEqual(['f55f6103020000ba', 'f55f6104020a00c5']);
  expect(await heardAfter(() => machine.changeMode(6))).toEqual([]);
  expect(await heardAfter(() => machine.changeGear(5))).toEqual(['f55f6101020005bd']);
});

test('reports, also cut short, foreign and out of range', async () => {
  const { device, controller: machine } = await silent();
  expect(machine.settingTimeStr.value).toBe('-- 分钟');
  device.say('F55F610008010307000000000200');
  device.say('F55F610402041E00');
  expect(machine.state.value).toEqual({ workState: 'WORKING', mode: 3, speed: 7, time: 270, settingTime: 5 });
  expect([machine.timeStr.value, machine.settingTimeStr.value, machine.modeStr.value]).toEqual([
    '00:04:30',
    '5 分钟',
    'P3',
  ]);
  const before = machine.state.value;
  const nonsense = ['', 'F55F61', 'F55F610008010307', 'F55F610402', 'F55F6104020B0000', 'F55F610402003D00'];
  for (const hex of [...nonsense, 'F55F6101020015', 'F55F6103020006', 'F55F610E0200FF', '55AA6101020005'])
    device.say(hex);
  expect(machine.state.value).toEqual(before);
});

test('each run is uploaded once with its own time, also one that was started on the machine', async () => {
  const { device, controller: machine, uploaded } = await silent();
  const time = 'F55F610402093B00';
  for (const hex of [standby, time, working, time, time, standby, standby]) device.say(hex);
  for (const hex of [time, working, working, time, time, time, off, off]) device.say(hex);
  for (const hex of [standby, working, time]) device.say(hex);
  device.drop();
  await machine.link();
  for (const hex of [working, standby]) device.say(hex);
  expect(uploaded()).toEqual([
    [2, 0, 0],
    [3, 0, 0],
    [1, 0, 0],
  ]);
});

test('a run that ended out of reach, or somebody else’s, leaves its time to no other', async () => {
  const { clock, device, controller: machine, uploaded, user } = await silent();
  const [tenMinutes, threeMinutes] = ['F55F6104020A0000', 'F55F610402030000'];
  const loseAndWait = async (userId = 7) => {
    device.isAway = true;
    await clock.advance(1000);
    user.userData.value = { ...user.userData.value, userId };
    device.isAway = false;
    await machine.link();
    await clock.advance(480_000);
  };
  for (const hex of [standby, working, tenMinutes]) device.say(hex);
  await loseAndWait();
  for (const hex of [standby, working, threeMinutes]) device.say(hex);
  await loseAndWait(8);
  for (const hex of [working, 'F55F610402000100']) device.say(hex);
  device.say(standby);
  expect(uploaded().map(([seconds]) => seconds)).toEqual([1, 1, 1]);
});

test('a run in the middle of which the app was ended is uploaded at the next start', async () => {
  const disk = new MemoryDisk();
  const start = () => connected('mvr39', MVR39Controller, () => new SimulatedDevice('mvr39'), disk);
  const time = 'F55F610402093B00';
  const { clock, device } = await start();
  for (const hex of [standby, time, working, time, time]) device.say(hex);
  await clock.advance(0);
  const { workouts, uploaded } = await start();
  await workouts.sendUnsent();
  expect(uploaded()).toEqual([[2, 0, 0]]);
});

test('a programme to its end', async () => {
  const {
    clock,
    controller: machine,
    uploaded,
  } = await connected('mvr39', MVR39Controller, (time) => new SimulatedMVR39(time));
  machine.togglePower();
  machine.changeMode(1);
  await clock.advance(500);
  machine.toggleWork();
  await clock.advance(30_000);
  expect([machine.modeStr.value, machine.settingTimeStr.value]).toEqual(['P1', '3 分钟']);
  await clock.advance(155_000);
  expect([machine.state.value.workState, uploaded()]).toEqual(['POWON', [[180, 0, 0]]]);
});
