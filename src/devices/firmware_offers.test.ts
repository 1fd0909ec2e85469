import { beforeEach, expect, test } from 'vitest';
import type { OTAData } from '../backend/device_net';
import { locale } from '../l10n/translate';
import type { Route } from '../platform/navigator';
import { BaseDeiviceController } from './base_deivice_controller';
import { connected } from './simulated/connected';
import { withFirmware } from './simulated/firmware';
import { SimulatedDevice } from './simulated/simulated_device';

const identify = 'f000ffc1-0451-4000-b000-000000000000';
/** Version 2.3 */
const version = '03020000000000000000';
const offer = (versionCode: string) => ({ versionCode }) as OTAData;

let all: Awaited<ReturnType<typeof connect>>;
const connect = () =>
  connected('ll_rope', BaseDeiviceController, () => new SimulatedDevice('ll_rope', withFirmware('ll_rope')));

/** The device is asked for its version, and answers. Gives the sheet that opens, if one does. */
async function ask(answer = version) {
  const { clock, device, controller, navigator } = all;
  void controller.firmware.sendOTAQueryVersion();
  await clock.advance(60);
  device.say(answer, identify);
  await clock.advance(0);
  const top = navigator.top.value;
  return top?.name === 'KoToggleComfirmDialog' ? (top as Route<'KoToggleComfirmDialog'>) : undefined;
}

beforeEach(async () => {
  locale.value = 'en';
  all = await connect();
  all.controller.deviceModel.value = { ...all.controller.deviceModel.value, productType: 'A1-LL' };
  all.controller.firmware.openOTANotification();
  all.backend.firmware = offer('2.4');
  await all.clock.advance(0);
});

test('newer firmware is offered once for each question, and leads to its page', async () => {
  const sheet = await ask();
  expect(all.device.heard).toEqual(['00']);
  all.device.say(version, identify);
  await all.clock.advance(0);
  expect(all.navigator.top.value).toBe(sheet);

  sheet!.close({ isConfirmed: true, isTicked: true });
  await all.clock.advance(0);
  expect(all.navigator.top.value).toMatchObject({
    name: '/ota',
    arguments: { otaData: offer('2.4'), deviceCategory: '勒洛跳绳' },
  });
  all.navigator.back();
  expect(await ask()).toBeDefined(); // Ticked, but wanted.
});

test('a version that was declined for good is offered to this type no more', async () => {
  (await ask())!.close({ isConfirmed: false, isTicked: false });
  (await ask())!.close({ isConfirmed: false, isTicked: true });
  expect(await ask()).toBeUndefined();
  all.backend.firmware = offer('2.5');
  (await ask())!.close({ isConfirmed: false, isTicked: true });
  expect(await ask()).toBeUndefined();
  const { deviceModel } = all.controller;
  deviceModel.value = { ...deviceModel.value, productType: 'A2-LL' };
  expect(await ask()).toBeDefined();
});

test.each<[string, string, { offered?: string; productType?: null; isUpdating?: true }]>([
  ['as new as the offer', '04020000000000000000', {}],
  ['a decimal number: 3.9 is newer than 3.10', '09030000000000000000', { offered: '3.10' }],
  ['cut short', version.slice(2), {}],
  ['too long', `${version}00`, {}],
  ['of a device that hasn’t told its type', version, { productType: null }],
  ['of a device that is being updated', version, { isUpdating: true }],
])('no offer for a version %s', async (_, answer, { offered = '2.4', productType = 'A1-LL', isUpdating }) => {
  const { backend, controller } = all;
  backend.firmware = offer(offered);
  controller.deviceModel.value = { ...controller.deviceModel.value, productType };
  if (isUpdating) controller.valueChangeListener = () => {};
  expect(await ask(answer)).toBeUndefined();
});
