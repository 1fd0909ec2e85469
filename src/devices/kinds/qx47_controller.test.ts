import { beforeEach, expect, test } from 'vitest';
import { wait } from '../../platform/clock';
import type { Route } from '../../platform/navigator';
import { connected } from '../simulated/connected';
import { SimulatedQX47 } from '../simulated/qx47';
import { QX47Controller } from './qx47_controller';

let all: Awaited<ReturnType<typeof connect>>;
const connect = () => connected('qx_47', QX47Controller, () => new SimulatedQX47());
const state = () => all.controller.state.value;
const names = () => all.navigator.stack.value.map(({ name }) => name);
/** After each of these counts of the machine: what the page shows */
const shownAfter = (...counts: string[]) =>
  counts.map((count) => {
    all.device.say(`F55F070102${count}`);
    return state().count;
  });

beforeEach(async () => {
  all = await connect();
});

test('a connected machine is greeted; two movements are one repetition', () => {
  const { device, controller, spoken } = all;
  expect(device.heard).toEqual(['f55f060401005f', 'f55f060104695b6f8012', 'f55f0603010765']);
  expect(state().battery).toBe(76);
  controller.ask('ON');
  expect(shownAfter('0000', '0001', '0002', '0003', '0004')).toEqual([0, 1, 1, 2, 2]);
  expect(shownAfter('', 'FF')).toEqual([2, 2]);
  for (const hex of ['', 'F55F', 'AA550701020102', '0004070102F55F']) device.say(hex);
  expect([state().movements, spoken]).toEqual([5, ['start_exercise.m4a', 1, 2]]);
  expect(controller.kcal).toBeCloseTo((5 * 62.4 * 3.1) / 1000);
});

test('the time runs while someone moves, and not in a pause', async () => {
  const { clock, controller, device } = all;
  controller.ask('ON');
  await clock.advance(5000);
  device.count(1);
  await clock.advance(30_000);
  expect(state().time).toBe(11);
  device.count(3);
  await clock.advance(4000);
  controller.ask('PAUSE');
  device.count(8);
  await clock.advance(4000);
  controller.ask('ON');
  device.count(2);
  await clock.advance(5000);
  expect([state().time, state().count, state().averageSpeed]).toEqual([20, 3, 12]);
});

test('a page that was frozen hears of ten minutes at once, and takes them for ten minutes', async () => {
  const { clock, controller, device } = all;
  controller.ask('ON');
  device.count(1);
  const later = clock.now() + 590_000;
  clock.now = () => later;
  device.count(500);
  expect([state().count, state().time]).toEqual([250, 590]);
});

test('it ends with one sheet and one record, without a repetition with a sheet alone', async () => {
  const { clock, controller, device, uploaded, spoken } = all;
  controller.ask('ON');
  controller.ask('STOP');
  expect([names().pop(), uploaded()]).toEqual(['CustomSportDialog', []]);
  all.navigator.back();
  controller.ask('ON');
  device.count(21);
  await clock.advance(7000);
  controller.ask('STOP');
  controller.ask('STOP'); // An impatient second tap.
  device.drop();
  expect([uploaded(), names()]).toEqual([
    [[7, 10, expect.closeTo((21 * 62.4 * 3.1) / 1000)]],
    ['/main-page', 'CustomSportDialog'],
  ]);
  expect(spoken.at(-1)).toBe('stop_exercise.m4a');
});

test('a link that doesn’t come back ends the workout; what the machine counted meanwhile is not added', async () => {
  const { clock, controller, device, uploaded } = all;
  controller.ask('ON');
  device.count(40);
  await clock.advance(3000);
  device.isAway = true;
  device.count(500);
  await clock.advance(30_000);
  device.isAway = false;
  await controller.link();
  await clock.advance(500);
  expect([state().workState, uploaded()]).toEqual(['STOP', [[3, 20, expect.any(Number)]]]);
  controller.ask('ON');
  device.count(3);
  expect(state().movements).toBe(3);
});

test.each(['STOP', 'PAUSE', 'ON'] as const)(
  'movements out of reach count if a workout is on: %s',
  async (workState) => {
    const { clock, controller, device } = all;
    controller.ask('ON');
    device.count(20);
    if (workState !== 'ON') controller.changeWorkState(workState);
    device.isAway = true;
    device.count(20);
    await clock.advance(20_000);
    device.isAway = false;
    await clock.advance(0);
    controller.ask('ON');
    device.count(2);
    expect([state().count, state().time]).toEqual({ STOP: [1, 0], PAUSE: [11, 0], ON: [21, 20] }[workState]);
  },
);

test('a count that was cleared or fell begins anew', async () => {
  const { clock, controller, device, uploaded } = all;
  controller.ask('ON');
  device.count(14);
  await clock.advance(6000);
  device.say('F55F070201015D');
  expect([state().count, state().time, state().workState, uploaded()]).toEqual([
    0,
    0,
    'ON',
    [[6, 7, expect.any(Number)]],
  ]);
  expect(shownAfter('0000', '0001', 'FFFF', '0000', '0003')).toEqual([0, 1, 32_768, 32_768, 32_769]);
});

test('cleared in the middle of a group or in a rest: the first group begins anew', async () => {
  const { clock, controller, device, spoken, uploaded } = all;
  const setting = controller.chooseMode('GROUP');
  (all.navigator.top.value as Route<'QX47GroupSettingDialog'>).close({ groups: 3, reps: 5, restSeconds: 30 });
  await setting;
  controller.ask('ON');
  /** Also tells which group has ended */
  const rest = async () => {
    const { close, ...route } = all.navigator.top.value as Route<'QX47PauseDialog'>;
    close(true);
    await clock.advance(1000);
    return route.arguments.currentGroup;
  };
  device.count(10);
  const ended = [await rest()];
  device.count(6);
  device.buttons.Clear();
  device.count(10);
  device.buttons.Clear();
  ended.push(await rest());
  device.count(10);
  controller.disconnect(); // Then nobody is sent into the next one.
  await clock.advance(1000);
  expect([ended, uploaded().map(([, count]) => count), names()]).toEqual([[1, 1], [8, 5, 5], ['/main-page']]);
  expect(spoken.at(-1)).toBe('结束.mp3');
});

test('groups end when they are reached or passed, with a rest between them', async () => {
  const { clock, controller, device, spoken, uploaded } = all;
  const setting = controller.chooseMode('GROUP');
  (all.navigator.top.value as Route<'QX47GroupSettingDialog'>).close({ groups: 2, reps: 5, restSeconds: 30 });
  await setting;
  controller.ask('ON');
  device.count(8);
  await clock.advance(10_000);
  expect(shownAfter('000B')).toEqual([5]); // Two reports were lost.
  const rest = all.navigator.top.value as Route<'QX47PauseDialog'>;
  expect(rest.arguments).toEqual({
    trainSeconds: 10,
    averageSpeed: 30,
    restSeconds: 30,
    currentGroup: 1,
    totalGroups: 2,
  });
  device.count(6);
  await clock.advance(20_000);
  rest.close(true);
  await clock.advance(1000);
  expect([state().count, state().time, state().currentGroup]).toEqual([5, 10, 2]);
  expect(spoken).toEqual(['group_1.mp3', '开始.mp3', 'group_1.mp3', '结束.mp3', 'group_2.mp3', '开始.mp3']);

  device.count(40);
  expect([state().workState, state().count, names().pop()]).toEqual(['STOP', 10, 'CustomSportDialog']);
  expect(uploaded()).toEqual([[10, 10, expect.any(Number)]]);
});

test('a voice that needs long for the number of a group is not cut off', async () => {
  const { clock, controller, navigator, spoken } = all;
  const { sounds } = controller['needs'];
  const say = sounds.playVoiceAudio;
  sounds.playVoiceAudio = async (file) => {
    await say(file);
    await wait(clock, 1100);
  };
  const setting = controller.chooseMode('GROUP');
  (navigator.top.value as Route<'QX47GroupSettingDialog'>).close({ groups: 2, reps: 5, restSeconds: 30 });
  await setting;
  controller.ask('ON');
  await clock.advance(1000);
  expect(spoken).toEqual(['group_1.mp3']);
  await clock.advance(100);
  expect(spoken).toEqual(['group_1.mp3', '开始.mp3']);
});
