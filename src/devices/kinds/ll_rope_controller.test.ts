import { expect, test } from 'vitest';
import { kindOf } from '../catalogue';
import { firmwareService } from '../firmware_offers';
import { connected } from '../simulated/connected';
import { SimulatedLLRope } from '../simulated/ll_rope';
import { SimulatedDevice } from '../simulated/simulated_device';
import { LLRopeController } from './ll_rope_controller';

/** One that says only what a test has it say */
const silent = () => connected('ll_rope', LLRopeController, () => new SimulatedDevice('ll_rope'));
const simulated = () => connected('ll_rope', LLRopeController, (clock) => new SimulatedLLRope(clock));

test('greeted with the first word after each connection; a target goes out least significant byte first', async () => {
  const { clock, device, controller: rope } = await silent();
  expect(device.heard).toEqual(['0200', '0400']);
  device.say('0246');
  device.say('0247');
  await clock.advance(500);
  const greeting = ['0100806f5b69', '1000', '03070000', '03010000'];
  expect([device.heard.splice(0), rope.state.value.battery]).toEqual([['0200', '0400', ...greeting], 71]);

  device.say('1003c800'); // The rope counts 200 jumps down.
  rope.work();
  await clock.advance(500);
  expect(device.heard.splice(0)).toEqual(['0200', '0303c800']);
  rope.disconnect();
  await rope.link();
  await clock.advance(500);
  device.say('0246');
  await clock.advance(500);
  expect(device.heard.length).toBe(6);
});

test('live data, cut off and foreign messages', async () => {
  const { device, controller: rope } = await silent();
  device.say('04011e0019007800020005000300');
  device.say('0401200020007900020007000400');
  const live = { workState: 'ON', time: 32, count: 32, speed: 121, trips: 2, currentJumps: 7, maxJumps: 7, kcal: 4 };
  expect(rope.state.value).toMatchObject({ ...live, maxSpeed: 121 });
  const before = rope.state.value;
  for (const hex of ['', '04', '040120002000790002000700', '02', '1002', '05', '07', 'ff0102']) device.say(hex);
  expect(rope.state.value).toBe(before);
});

test('its firmware is asked for once its type is known, and is no word of the rope', async () => {
  const { serviceTag, identifyCharacterTag: tag } = firmwareService;
  const profiles = [...kindOf('ll_rope').profiles, { serviceTag, notifyCharacterTag: tag, writeCharacterTag: tag }];
  const { clock, device, controller } = await connected(
    'll_rope',
    LLRopeController,
    () => new SimulatedDevice('ll_rope', profiles),
  );
  device.say('0741312d4c4c');
  await clock.advance(500);
  expect(device.heard.at(-1)).toBe('00');
  device.say('02030000000000000000', tag); // Version 3.2; from the rope itself it would be a battery at 3 %.
  expect(controller.state.value.battery).toBe(-1);
});

test.each([
  ['ended on the rope', '0400200020007900020007000400', [[32, 32, 4]], 'LLSportDialog'],
  ['ended on the rope, which has cleared its figures', '0400000000000000000000000000', [[30, 25, 3]], 'LLSportDialog'],
  ['begun anew', '0401000000000000000000000000', [[30, 25, 3]], '/main-page'],
  ['another mode', '10022c01', [[30, 25, 3]], '/main-page'],
])('a workout is uploaded once when it is %s', async (_, hex, requests, page) => {
  const { device, uploaded, navigator } = await silent();
  device.say('04011e0019007800020005000300');
  device.say(hex);
  device.say(hex);
  device.drop();
  expect([uploaded(), navigator.top.value?.name]).toEqual([requests, page]);
});

test('the counter runs over', async () => {
  const { device, uploaded, controller, spoken } = await silent();
  device.say('0401e8030f277800020005000300');
  device.say('0401e90303007800020005000300');
  expect([uploaded(), controller.state.value.count, spoken]).toEqual([[[1000, 10_000, 3]], 3, [9999, 10_000, 3]]);
});

test('paused, then ended on the page: one sheet, one record, though the rope says so too', async () => {
  const { clock, device, uploaded, navigator, controller: rope } = await simulated();
  device.count(30);
  void rope.changeWorkState('PAUSE');
  await clock.advance(500);
  expect(rope.state.value.workState).toBe('PAUSE');
  void rope.changeWorkState('STOP');
  void rope.changeWorkState('STOP');
  await clock.advance(500);
  expect([uploaded(), navigator.stack.value.length, rope.state.value.workState]).toEqual([[[0, 30, 2]], 2, 'STOP']);
});

test('a link that is lost and comes back counts nothing twice', async () => {
  const { clock, device, uploaded, controller: rope } = await silent();
  device.say('04011e0032007800020005000300');
  device.drop();
  await rope.link();
  await clock.advance(500);
  device.say('10010000'); // Its answer to the greeting
  expect(rope.state.value).toMatchObject({ workState: 'ON', count: 50, maxJumps: 5 });
  device.say('0401280050007800020005000500');
  device.say('0400280050007800020005000500');
  expect(uploaded()).toEqual([
    [30, 50, 3],
    [10, 30, 2],
  ]);
});

test('what it did out of reach counts, though it may tell that before it is greeted', async () => {
  const { clock, device, uploaded, controller: rope } = await silent();
  device.say('04011e0032007800020005000300');
  device.drop();
  await rope.link();
  await clock.advance(50);
  device.say('0401280050007800020005000500');
  await clock.advance(500);
  device.say('10010000');
  device.say('0400280050007800020005000500');
  expect(uploaded().map(([time, count]) => [time, count])).toEqual([
    [30, 50],
    [10, 30],
  ]);
});

test('the rope forgets the workouts that it did alone once the backend has them all', async () => {
  const { clock, device, backend, workouts, controller: rope } = await silent();
  backend.isReachable = false;
  const [morning, noon] = ['0500f8575a692c01c201000000002800', '050010685a693c003200000000000500'];
  device.say(morning);
  await clock.advance(900);
  device.say(noon);
  await clock.advance(3000);
  expect(device.heard).not.toContain('0308');

  backend.isReachable = true;
  await workouts.sendUnsent();
  device.drop();
  await rope.link();
  await clock.advance(500);
  device.say(morning);
  device.say(noon);
  await clock.advance(900);
  expect(device.heard).not.toContain('0308');
  await clock.advance(500);
  expect(device.heard.at(-1)).toBe('0308');
  expect(new Set(backend.requests)).toEqual(
    new Set([
      { exerciseTime: 300, exerciseNumber: 450, burnCalories: 40, deviceType: '勒洛跳绳', todayDate: '1767528440000' },
      { exerciseTime: 60, exerciseNumber: 50, burnCalories: 5, deviceType: '勒洛跳绳', todayDate: '1767532560000' },
    ]),
  );
});
