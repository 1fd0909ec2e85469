import { expect, test } from 'vitest';
import type { DeviceEnum } from '../backend/device_model';
import { FakeClock } from '../platform/fake/clock';
import type { Route } from '../platform/navigator';
import type { CountdownController, CountdownState } from './countdown_controller';
import { controllers } from './devices_service';
import { ropeReports } from './kinds/rope_protocol';
import { connected } from './simulated/connected';
import { simulatedDevices } from './simulated/devices';
import { SimulatedDevice } from './simulated/simulated_device';

/** Buttons of the devices that aren't started or ended on the page */
const begins: Partial<Record<DeviceEnum, string[]>> = {
  vob: ['Gear +'],
  fasciagun: ['On / off'],
  mvr39: ['Power', 'Start / stop'],
  ktd_28: [],
  smart_bike: ['Ride / rest'],
};
const ends: Partial<Record<DeviceEnum, string[]>> = {
  fasciagun: ['On / off'],
  mvr39: ['Start / stop'],
  ktd_28: ['Step off'],
  smart_bike: ['Ride / rest'],
};
const abMachines: DeviceEnum[] = ['qx_47', 'qz', 'gapo', 'nekua', 'qx_48', 'rz36'];
/** They count what people do, not by themselves. */
const follow: DeviceEnum[] = [...abMachines, 'wheel', 'horizontalbar', 'ktd_28'];
const haveNoSheet: DeviceEnum[] = ['wheel', 'vob', 'smart_bike'];

async function trainWith(label: string) {
  const clock = new FakeClock();
  const device = simulatedDevices(clock).find((one) => one.label === label)!;
  const { kind } = device;
  const all = await connected(kind, controllers[kind], () => device, undefined, clock);
  const controller = all.controller as unknown as CountdownController<CountdownState>;
  const sheets: number[] = [];
  all.navigator.stack.subscribe((stack) => {
    const { name, arguments: shown } = stack.at(-1) as Route<'CustomSportDialog'>;
    if (name.endsWith('SportDialog')) sheets.push(shown.count);
  });
  const done = { count: 0, seconds: 0 };
  const count = device.count?.bind(device);
  device.count = (times) => {
    done.count += times;
    count?.(times);
  };
  const buttons: SimulatedDevice['buttons'] = device.buttons;
  const press = (names: readonly string[]) => names.forEach((name) => buttons[name]!());
  return {
    ...all,
    controller,
    done,
    sheets,
    press,
    async begin() {
      if (begins[kind]) press(begins[kind]);
      else controller.ask('ON');
      await clock.advance(500);
      if (kind === 'll_rope') device.count!(1); // It begins with the first jump.
    },
    async train(seconds: number) {
      for (let second = 0; second < seconds; second++) {
        if (follow.includes(kind)) device.count!(2);
        await clock.advance(1000);
        done.seconds++;
      }
    },
    async end() {
      if (ends[kind]) press(ends[kind]);
      else void controller.changeWorkState('STOP');
      await clock.advance(1500);
      if (kind === 'smart_bike') controller.disconnect();
    },
    filed() {
      const [seconds, times] = [0, 1].map((place) => all.uploaded().reduce((sum, one) => sum + one[place]!, 0));
      return { seconds: seconds!, count: times! };
    },
  };
}

const labels = simulatedDevices(new FakeClock()).map(({ label, kind }) => [kind, label] as const);

test.each(labels)('%s %s: what is done before, during and after a short loss is filed once', async (kind, label) => {
  const { device, done, sheets, begin, train, end, filed } = await trainWith(label);
  await begin();
  await train(10);
  device.isAway = true;
  await train(20);
  device.isAway = false;
  await train(10);
  await end();
  const count = abMachines.includes(kind) ? done.count / 2 : done.count; // Two movements are one.
  expect(filed()).toEqual({ count, seconds: expect.closeTo(done.seconds, -1) });
  expect(sheets).toEqual(count && !haveNoSheet.includes(kind) ? [count] : []);
});

test.each(['Hi-DENA-01', 'Hi-ZRNPAK39-01'])(
  '%s: what went on before the phone noticed the loss is filed',
  async (label) => {
    const { device, done, begin, train, end, filed } = await trainWith(label);
    await begin();
    await train(10);
    const { say } = device;
    device.say = () => {}; // Links fall silent some seconds before phones call them lost.
    await train(10);
    device.say = say;
    device.isAway = true;
    await train(10);
    device.isAway = false;
    await train(10);
    await end();
    expect(filed().seconds).toBeCloseTo(done.seconds, -1);
  },
);

test('a pull-up bar whose link is lost again at once goes on', async () => {
  const { clock, controller, device, done, begin, train, end, filed } = await trainWith('Hi-GUPE-01');
  await begin();
  await train(10);
  for (const seconds of [5, 10]) {
    device.isAway = true;
    await train(seconds);
    device.isAway = false;
    await clock.advance(500);
  }
  await controller.link();
  await train(10);
  await end();
  expect(filed().count).toBe(done.count);
});

/** Started and ended on the device itself */
const switches = [
  ['Hi-UMCA-01', 'Start / pause', 'End'],
  ['ZRN-LLTS-01', 'Start / pause', 'End'],
  ['Hi-GUW4830-57HJN-01', 'Start / pause', 'End'],
  ['Hi-GUVOB-01', 'Gear +', 'Gear −'],
  ['Hi-GUPE-01', 'Start / pause', 'End'],
  ['Hi-xxxxx-xxx-01', 'Start / pause', 'End'],
] as const;

test.each(switches)('%s: what is begun or ended on it out of reach is filed, too', async (label, start, stop) => {
  const { device, clock, press, done, train, filed } = await trainWith(label);
  device.isAway = true;
  press([start]);
  await train(5);
  device.isAway = false;
  await train(20);
  device.isAway = true;
  await train(5);
  press([stop]);
  device.isAway = false;
  await clock.advance(30_000);
  expect(filed().count).toBe(done.count);
});

const tellTime = labels.filter(([kind]) => !abMachines.includes(kind) && kind !== 'wheel');
test.each(tellTime)('%s %s: so it is after a longer loss, once people have tapped “Reconnect”', async (_, label) => {
  const { device, controller, done, begin, train, end, filed } = await trainWith(label);
  await begin();
  await train(10);
  device.isAway = true;
  await train(60);
  device.isAway = false;
  await controller.link();
  await train(10);
  await end();
  expect(filed()).toEqual({ count: done.count, seconds: expect.closeTo(done.seconds, -1) });
});

test.each(labels)('%s %s: ten minutes in another app are filed, and the end is heard at once', async (kind, label) => {
  const { device, clock, done, begin, train, end, filed } = await trainWith(label);
  await begin();
  await train(10);
  device.isPageAway = true;
  await train(590);
  device.isPageAway = false;
  const ended = end();
  await clock.advance(300);
  const { count } = done;
  await ended;
  await clock.advance(5000);
  expect(done.count).toBe(count);
  if (abMachines.includes(kind)) expect(filed().count).toBe(count / 2); // They go by the page's own timers.
  else expect(filed()).toEqual({ count, seconds: expect.closeTo(600, -1) });
});

const withCountdown = ['Hi-UMCA-01', 'ZRN-LLTS-01', 'Hi-GUW4830-57HJN-01', 'Hi-GUPE-01', 'Hi-xxxxx-xxx-01'];
test.each(withCountdown)('%s: a countdown goes on over a short loss, to its end', async (label) => {
  const { device, controller, navigator, done, sheets, begin, train, filed } = await trainWith(label);
  const chosen = controller.chooseMode('COUNT');
  navigator.top.value!.close(60 as never);
  await chosen;
  await begin();
  await train(10);
  device.isAway = true;
  await train(5);
  device.isAway = false;
  await train(2);
  const { mode, settingCount } = controller.state.value;
  expect([mode, controller.countStr.value]).toEqual(['COUNT', String(settingCount - done.count)]);
  while (controller.state.value.workState === 'ON') await train(1);
  expect([filed().count, sheets]).toEqual([done.count, [done.count]]);
  expect(done.count - settingCount).toBeOneOf([0, 1]); // Some do two at a time.
});

const telling = [
  'Hi-UMCA-01',
  'ZRN-LLTS-01',
  'Hi-GUW4830-57HJN-01',
  'Hi-GUVOB-01',
  'Hi-GUPE-01',
  'Hi-xxxxx-xxx-01',
  'Hi-ZRNBEL-01',
];
test.each(telling)('%s: a link that is lost without a word comes back, too', async (label) => {
  const { device, controller, done, begin, train, end, filed } = await trainWith(label);
  await begin();
  await train(10);
  device.isDeaf = device.isPageAway = true;
  const unfollow = controller.deviceState.subscribe((state) => {
    if (state === 'DISCONNECTED') device.isDeaf = device.isPageAway = false;
  });
  await train(30);
  unfollow();
  expect([device.isDeaf, controller.deviceState.value]).toEqual([false, 'SERVICE_DISCOVERED']);
  await end();
  expect(filed().count).toBe(done.count);
});

test.each([
  ['is left lying', 1, 5],
  ['rests', 2, 0],
])('a rope that %s is soon left in peace', async (_, state, calls) => {
  const { clock, device } = await connected('rope', controllers.rope, () => new SimulatedDevice('rope'));
  const status = { state, count: 24, speed: 0, interruptCount: 0, currentJumps: 0, target: 0, mode: 1 };
  for (const time of [12, 13]) device.say(ropeReports.write('status', { ...status, time }));
  device.heard.length = 0;
  await clock.advance(9000);
  expect(device.heard).toEqual([]);
  await clock.advance(600_000);
  expect([device.heard.length, device.isConnected]).toEqual([calls, true]);
});
