import { beforeEach, expect, test } from 'vitest';
import { MemoryDisk } from '../../platform/fake/memory_disk';
import type { Route } from '../../platform/navigator';
import { connected } from '../simulated/connected';
import { SimulatedDevice } from '../simulated/simulated_device';
import { FasciaGunController } from './fascia_gun_controller';

let all: Awaited<ReturnType<typeof connect>>;
const connect = (disk?: MemoryDisk) =>
  connected('fasciagun', FasciaGunController, () => new SimulatedDevice('fasciagun'), disk);
const state = () => all.controller.state.value;
const heard = async () => {
  await all.clock.advance(200);
  return all.device.heard.splice(0);
};
const answer = <Answer>(given: Answer) => (all.navigator.top.value as { close(answer: Answer): void }).close(given);

beforeEach(async () => {
  all = await connect();
});

test('vibration and heat are switched by what the gun reports', async () => {
  const { clock, controller, device } = all;
  void controller.toggleVibrate();
  void controller.toggleHotCompress();
  expect(await heard()).toEqual(['46020001010247', '46050001010547']);
  device.say('46010C00015802030000010A50000147');
  expect(state()).toMatchObject({ isWorking: true, gear: 3, seconds: 600, mode: 1, settingTime: 10, battery: 80 });
  await clock.advance(65_000);
  device.say('46010C00015702030000010550000147');
  expect([controller.timeStr.value, controller.hotCompressDurationStr.value]).toEqual(['00:09:59', '00:01:05']);
  for (const hex of ['', '46', '46010C00005702030000010550000']) device.say(hex.slice(0, hex.length & ~1));
  expect(state().isWorking).toBe(true);
  void controller.toggleVibrate();
  void controller.toggleHotCompress();
  expect(await heard()).toEqual(['46020001000347', '46050001000447']);
});

test('the time of a massage is uploaded once, however it ends', async () => {
  const { clock, controller, device, uploaded } = all;
  const [on, off] = ['46010C00015802030000010A50000047', '46010C00000000030000050A50000047'];
  device.say(on);
  await clock.advance(90_500);
  device.say(off);
  device.say(off);
  expect([state().mode, state().seconds]).toEqual([1, -1]);
  device.say(on);
  await clock.advance(30_000);
  device.drop();
  await controller.link();
  device.say(off);
  device.say(on);
  device.say(off); // Not a second long
  expect(uploaded()).toEqual([
    [90, 0, 0],
    [30, 0, 0],
  ]);
});

test('a phone that sleeps through the end of a massage takes no night for one', async () => {
  const { clock, device, uploaded } = all;
  device.say('46010C00015802030000010A50000047');
  await clock.advance(60_000);
  const nextMorning = clock.now() + 8 * 3_600_000;
  clock.now = () => nextMorning; // No timer ran meanwhile, and the lost connection is told only now.
  device.drop();
  expect(uploaded()).toEqual([[660, 0, 0]]);
});

test('the app is ended during a massage that goes on: both parts are uploaded, neither twice', async () => {
  const disk = new MemoryDisk();
  const [on, off] = ['46010C00015802030000010A50000047', '46010C00000000030000050A50000047'];
  const before = await connect(disk);
  before.device.say(on);
  await before.clock.advance(60_000);
  before.device.say(on);
  expect(before.uploaded()).toEqual([]);

  const { clock, device, workouts, uploaded } = await connect(disk);
  await workouts.sendUnsent();
  device.say(on);
  await clock.advance(20_000);
  device.say(off);
  expect(uploaded()).toEqual([
    [60, 0, 0],
    [20, 0, 0],
  ]);
});

test('a programme is explained once, and left before the gear is chosen', async () => {
  const { controller, device, navigator } = all;
  await controller.chooseGear();
  await controller.chooseMinutes();
  expect(navigator.stack.value).toHaveLength(1); // The gun stands.
  device.say('46010C00015802030000050A50000047');

  void controller.switchMode(2);
  expect(navigator.top.value!.name).toBe('KoComfirmDialog');
  answer(undefined);
  void controller.switchMode(5);
  expect([await heard(), navigator.stack.value.length]).toEqual([['46040002020a0e47', '46040002050a0947'], 1]);

  void controller.chooseGear();
  answer(true);
  expect(await heard()).toEqual(['46040002010a0d47']);
  const picker = navigator.top.value as Route<'KoSelectDialog'>;
  expect([picker.arguments.items.length, picker.arguments.index]).toEqual([8, 2]);
  picker.close(6);
  expect(await heard()).toEqual(['46030001070547']);

  void controller.chooseMinutes();
  answer(4);
  expect(await heard()).toEqual(['4604000201050247']);
});
