import { expect, test } from 'vitest';
import { MemoryDisk } from '../../platform/fake/memory_disk';
import { connected } from '../simulated/connected';
import { SimulatedHoop } from '../simulated/hoop';
import { SimulatedDevice } from '../simulated/simulated_device';
import { HoopController } from './hoop_controller';
import { hoopReports } from './hoop_protocol';

/** One that says only what a test has it say */
const silent = (disk?: MemoryDisk) => connected('hoop', HoopController, () => new SimulatedDevice('hoop'), disk);

test('a connected hoop hears who trains, and gets its answers', async () => {
  const { clock, device, user, controller: hoop } = await silent();
  expect(device.heard.splice(0)).toEqual(['aa55080104f400', 'aa55080105f300', 'aa550404003ea813']);
  for (const hex of ['55aa0100', '55AA0200', '55AA0300', '55AA042C01C80000']) device.say(hex);
  await clock.advance(1000);
  expect(device.heard.splice(0)).toEqual([
    'aa55080105f300',
    'aa55080104f400',
    'aa55010103fc',
    'aa55090102f500',
    'aa55090103f400',
    'aa55090104f300',
  ]);
  expect(hoop.state.value).toMatchObject({ settingTime: 300, settingCount: 200 });

  user.userData.value = { ...user.userData.value, height: '' };
  device.drop();
  await hoop.link();
  await clock.advance(500);
  expect(device.heard).toEqual(['aa55080104f400', 'aa55080105f300']); // Nothing of a person without a height.
});

test('the choice of a target begins with the one that the hoop has', async () => {
  const { device, controller, navigator } = await silent();
  const first = (mode: 'TIME' | 'COUNT') => {
    void controller.chooseMode(mode);
    const { close, arguments: shown } = navigator.top.value!;
    close();
    return shown;
  };
  expect([first('TIME'), first('COUNT')]).toMatchObject([{ index: 0 }, { count: 200 }]);
  device.say('55AA042C012C0100');
  expect([first('TIME'), first('COUNT')]).toMatchObject([{ index: 4 }, { count: 300 }]);
  device.say('55AA04FFFF2C0100'); // More than there is to choose from
  expect(first('TIME')).toMatchObject({ index: 89 });
});

test('its countdowns tell what is left, and nothing without a target', async () => {
  const { clock, device, controller: hoop } = await silent();
  device.say('55AA050101013C009600983A03B004090040');
  expect(hoop.state.value).toMatchObject({ mode: 'COUNT', count: 0, time: 60, battery: 64 });
  device.say('55AA042C01C80000');
  device.say('55AA050101013C009600983A03B004090040');
  expect([hoop.countStr.value, hoop.state.value]).toMatchObject([
    '150',
    { count: 50, kcal: 15, averageSpeed: 1.2, maxSpeed: 1.2, interruptCount: 3, maxTurns: 9 },
  ]);
  device.say('55AA050101013D009500983A030807090040');
  expect(hoop.state.value).toMatchObject({ averageSpeed: 1.5, maxSpeed: 1.8 });
  const before = hoop.state.value;
  for (const hex of ['', '55AA', '55AA05', '55AA050101013D009500983A03080709', '55AA04002C', 'F55F0702'])
    device.say(hex);
  expect(hoop.state.value).toBe(before);

  device.heard.length = 0;
  void hoop.switchMode('TIME');
  await clock.advance(500);
  expect(device.heard.slice(-2)).toEqual(['aa550101ff', 'aa5503022c01cf']);
});

const freely = (state: string, time: string, count: string) => `55AA0501${state}03${time}${count}E80300B004090040`;
test.each([
  ['ended on the hoop, with the last turns', [freely('02', '1E00', '1A00')], [[30, 26, 1]], 'CustomSportDialog'],
  [
    'ended on the hoop, which has cleared its figures',
    [freely('02', '0000', '0000')],
    [[29, 25, 1]],
    'CustomSportDialog',
  ],
  ['begun anew', [freely('01', '0000', '0000'), freely('01', '0100', '0200')], [[29, 25, 1]], '/main-page'],
  ['another mode', ['55AA050101022C010000000000B004090040'], [[29, 25, 1]], 'CustomSportDialog'],
])('a workout is uploaded once when it is %s', async (_, reports, requests, page) => {
  const { device, uploaded, navigator } = await silent();
  device.say(freely('01', '1D00', '1900'));
  for (const hex of reports) device.say(hex);
  expect([uploaded(), navigator.top.value?.name]).toEqual([requests, page]);
});

test('the counter runs over', async () => {
  const { device, uploaded, controller } = await silent();
  device.say(freely('01', 'E803', '0F27'));
  device.say(freely('01', 'E903', '0300'));
  expect([uploaded(), controller.state.value.count]).toEqual([[[1000, 10_000, 1]], 3]);
});

test('the calories of a long workout don’t fit into a report, also when the link is lost or the app ended', async () => {
  const disk = new MemoryDisk();
  const { clock, controller, device, uploaded } = await silent(disk);
  const tell = (one: typeof device, time: number, count: number, kcal: number) => {
    const others = { state: 1, mode: 3, interruptCount: 0, speed: 0, maxTurns: 0, battery: 64 };
    one.say(hoopReports.write('live', { ...others, time, count, calories: (kcal * 1000) % 65_536 }));
  };
  tell(device, 900, 500, 30);
  tell(device, 1800, 1000, 60);
  tell(device, 2700, 1500, 90);
  device.drop();
  await controller.link();
  await clock.advance(500);
  tell(device, 4500, 2500, 150);
  device.drop();
  const { device: again, ...reopened } = await silent(disk);
  tell(again, 4530, 2520, 151);
  again.drop();
  expect([...uploaded(), ...reopened.uploaded()]).toEqual([
    [2700, 1500, 90],
    [1800, 1000, 60],
    [30, 20, 1],
  ]);
});

test.each(['link is lost', 'app is closed'])('a countdown that ends while the %s is uploaded whole', async (why) => {
  const disk = new MemoryDisk();
  const all = await connected('hoop', HoopController, (time) => new SimulatedHoop(time), disk);
  const { clock, device, navigator, backend } = all;
  const chosen = all.controller.chooseMode('COUNT');
  navigator.top.value!.close(20 as never);
  await chosen;
  all.controller.ask('ON');
  await clock.advance(3000);
  device.drop();
  await clock.advance(20_000);
  const isClosed = why === 'app is closed';
  const { controller, ...now } = isClosed ? await connected('hoop', HoopController, () => device, disk, clock) : all;
  if (!isClosed) await controller.link();
  await clock.advance(1000);
  const requests = isClosed ? [...backend.requests, ...now.backend.requests] : backend.requests;
  expect([controller.state.value.workState, requests.reduce((sum, one) => sum + one.exerciseNumber, 0)]).toEqual([
    'STOP',
    20,
  ]);
});

test('a countdown from the first tap to the last turn; the next one starts from nothing', async () => {
  const {
    clock,
    device,
    uploaded,
    navigator,
    controller: hoop,
  } = await connected('hoop', HoopController, (time) => new SimulatedHoop(time));
  const chosen = hoop.chooseMode('COUNT');
  navigator.top.value!.close(20 as never);
  await chosen;
  await clock.advance(500);
  hoop.ask('ON');
  hoop.ask('ON');
  await clock.advance(1500);
  device.count(6);
  expect([hoop.state.value.workState, hoop.countStr.value]).toEqual(['ON', '12']);
  void hoop.changeWorkState('STOP');
  device.buttons.End(); // At the same moment
  await clock.advance(500);
  expect([uploaded(), navigator.stack.value.length]).toEqual([[[1, 8, 0.4]], 2]);

  hoop.ask('ON');
  await clock.advance(600);
  expect([hoop.state.value.workState, hoop.countStr.value, uploaded().length]).toEqual(['ON', '20', 1]);
});

test('whoever turns already when a countdown starts reads no report', async () => {
  const { clock, controller, device, navigator } = await connected(
    'hoop',
    HoopController,
    (time) => new SimulatedHoop(time),
  );
  const chosen = controller.chooseMode('COUNT');
  navigator.top.value!.close(20 as never);
  await chosen;
  await clock.advance(500);
  controller.ask('ON');
  await clock.advance(60);
  device.count(1);
  await clock.advance(600);
  expect(navigator.top.value?.name).toBe('/main-page');
});
