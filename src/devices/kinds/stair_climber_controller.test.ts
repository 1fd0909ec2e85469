import { expect, test, vi } from 'vitest';
import { connected } from '../simulated/connected';
import { SimulatedDevice } from '../simulated/simulated_device';
import { SimulatedStairClimber } from '../simulated/stair_climber';
import { StairClimberController } from './stair_climber_controller';

/** One that says only what a test has it say */
const silent = () => connected('stair_climber', StairClimberController, () => new SimulatedDevice('stair_climber'));
const simulated = () => connected('stair_climber', StairClimberController, (clock) => new SimulatedStairClimber(clock));

/** 61 steps a minute and 10.5 kcal; free mode, if nothing else is said */
const live = (state: string, time: string, count: string, mode = '01', target = '0000') =>
  `55AA1104${state}${time}${count}3D0069000000${target}${mode}0000FF`;

test('a connected machine gets clock and body, and is asked for what it has', async () => {
  const { clock, device, user, controller } = await silent();
  await clock.advance(500);
  const questions = ['aa55020200fd', 'aa55021000ef', 'aa55020400fb', 'aa55020307f5'];
  expect(device.heard.splice(0)).toEqual(['aa55060100806f5b6947', 'aa55051200003ea804', ...questions]);
  user.userData.value = { ...user.userData.value, height: '' };
  device.drop();
  await controller.link();
  await clock.advance(1000);
  expect(device.heard.slice(1)).toEqual(questions);
});

test('reports end sooner or later; what they leave out stays', async () => {
  const { device, controller: climber } = await silent();
  expect(climber.kcalStr).toBe('--');
  device.say(live('01', '3C00', '3C00', '03', 'C800'));
  expect([climber.countStr.value, climber.averageSpeed, climber.kcalStr]).toEqual(['140', 61, '10.50']);
  device.say('55AA1104013D003E00');
  expect(climber.state.value).toMatchObject({ mode: 'COUNT', settingCount: 200, time: 61, count: 62, speed: 61 });
  device.say('55AA1104013D003E00000070');
  expect([climber.averageSpeed.toFixed(1), climber.kcal]).toEqual(['61.0', 10.5]);
  const before = climber.state.value;
  for (const hex of ['', '55AA11', '55AA1104013D003E', '55AA0202', 'AA551104013D003E00', '55AA02029600'])
    device.say(hex);
  expect(climber.state.value).toEqual(before);

  const battery = (code: string) => {
    device.say(`55AA0202${code}`);
    return climber.state.value.battery;
  };
  expect(['00', '4B', '96', 'FE', 'FF'].map(battery)).toEqual([0, 75, 75, 100, -1]);
  device.say('55AA03FF0000');
  expect(device.isConnected).toBe(false);
});

test('its version is asked for once its type is whole', async () => {
  const { device, controller } = await silent();
  const learned = vi.spyOn(controller.firmware, 'learnProductType').mockResolvedValue();
  for (const hex of ['55AA050750', '55AA0107F8', '55AA0507504C2D3100']) device.say(hex);
  expect(learned.mock.calls).toEqual([['PL-1']]);
});

test.each([
  ['ended, with the last steps', live('00', '2000', '1C00'), [[32, 28, 10.5]], 'CustomSportDialog'],
  ['ended, and its figures are cleared', live('00', '0000', '0000'), [[30, 25, 10.5]], 'CustomSportDialog'],
  ['begun anew', live('01', '0000', '0000'), [[30, 25, 10.5]], '/main-page'],
  ['begun anew, unheard', live('01', '0400', '0300'), [[30, 25, 10.5]], '/main-page'],
  ['another mode', live('01', '0000', '0000', '02', '3C00'), [[30, 25, 10.5]], '/main-page'],
])('a workout is uploaded once when it is %s', async (_, hex, requests, page) => {
  const { device, uploaded, navigator } = await silent();
  device.say(live('01', '1E00', '1900'));
  device.say(hex);
  device.say(hex);
  expect([uploaded(), navigator.top.value?.name]).toEqual([requests, page]);
});

test('more than ten thousand steps, and the next workout begins', async () => {
  const { device, uploaded, controller } = await silent();
  device.say(live('01', '581B', 'E02E'));
  device.say(live('01', '0200', '0300'));
  expect([uploaded(), controller.state.value.count]).toEqual([[[7000, 12_000, 10.5]], 3]);
});

test('a countdown from the first tap to the last step, ended on both sides at once', async () => {
  const { clock, device, navigator, uploaded, controller: climber } = await simulated();
  const chosen = climber.chooseMode('TIME');
  navigator.top.value!.close(29 as never);
  await chosen;
  await clock.advance(1000);
  expect(device.heard.at(-1)).toBe('aa550403020807e9');
  climber.ask('ON');
  climber.ask('ON');
  await clock.advance(3000);
  device.count(20);
  expect([climber.state.value.workState, climber.timeStr.value]).toEqual(['ON', '00:29:57']);
  void climber.changeWorkState('PAUSE');
  await clock.advance(3000);
  expect(climber.timeStr.value).toBe('00:29:57');
  void climber.changeWorkState('STOP');
  device.buttons.End();
  await clock.advance(500);
  expect([uploaded().length, navigator.stack.value.length]).toEqual([1, 2]);
  expect(navigator.top.value!.arguments).toEqual({ count: 23, time: 3, kcal: 3.5, averageSpeed: 460 });
});

test('the machine forgets the workouts that it did alone once the backend has them all', async () => {
  const { clock, device, backend, workouts, controller } = await silent();
  const stored = [
    '20F8575A692C01C2010000900100',
    '2010685A693C003200000032000000',
    '0020785A693C000000000000000000',
  ].map((record) => `55AA0F05${record}`);
  const bring = () => stored.forEach((record) => device.say(record));
  backend.isReachable = false;
  device.say('55AA02051100000000000000000000000000');
  bring();
  await clock.advance(1000);
  expect(device.heard.filter((hex) => hex.startsWith('aa55040308'))).toEqual([]);

  backend.isReachable = true;
  await workouts.sendUnsent();
  device.drop();
  await controller.link();
  await clock.advance(1000);
  bring();
  await clock.advance(500);
  expect(device.heard.at(-1)).toBe('aa550403080300ef');
  expect(new Set(backend.requests)).toEqual(
    new Set([
      { exerciseTime: 300, exerciseNumber: 450, burnCalories: 40, deviceType: '爬楼机', todayDate: '1767528440000' },
      { exerciseTime: 60, exerciseNumber: 50, burnCalories: 5, deviceType: '爬楼机', todayDate: '1767532560000' },
    ]),
  );
});
