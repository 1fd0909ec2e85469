import { signal } from '@preact/signals';
import { beforeEach, expect, test, vi } from 'vitest';
import type { BlueDeviceState } from '../../../backend/device_model';
import { Broadcast } from '../../../platform/broadcast';
import { FakeHistory } from '../../../platform/fake/history';
import { Navigator, type Route } from '../../../platform/navigator';
import { BlueConnectGuard } from './blue_connect_guard';

const deviceState = signal<BlueDeviceState>('DISCONNECTED');
const asItIs = { isProvisioning: false, isGivenUp: false, isReconnecting: false };
const device = { deviceState, ...asItIs, link: vi.fn(async () => {}), reconnect: vi.fn(), giveUp: vi.fn() };
const bleEnvController = new Broadcast<boolean>();
let navigator: Navigator;
let guard: BlueConnectGuard;
const names = () => navigator.stack.value.map(({ name }) => name);
const lose = () => {
  deviceState.value = 'SERVICE_DISCOVERED';
  deviceState.value = 'DISCONNECTED';
};

beforeEach(() => {
  Object.assign(device, asItIs);
  vi.clearAllMocks();
  deviceState.value = 'DISCONNECTED';
  navigator = new Navigator(new FakeHistory(), {
    KoBottomComfirmDialog: { kind: 'sheet' },
    CustomSportDialog: { kind: 'sheet' },
  });
  void navigator.push('/main-page');
  guard = new BlueConnectGuard(device, { bleEnvController }, navigator, navigator.top.peek()!);
  guard.onInit();
});

test('a lost connection opens one sheet, which goes when the device is back and leaves others alone', () => {
  expect(names()).toEqual(['/main-page']); // That it isn't connected yet is no failure.
  lose();
  expect([names(), navigator.top.value!.refuses.has('drag')]).toEqual([['/main-page', 'KoBottomComfirmDialog'], true]);
  void navigator.push('CustomSportDialog', { count: 1, time: 1, kcal: 1, averageSpeed: 1 });
  bleEnvController.add(true);
  expect(device.reconnect).toHaveBeenCalledOnce();
  deviceState.value = 'CONNECTING';
  expect(names()).toEqual(['/main-page', 'CustomSportDialog']);
});

test('a lost connection that is being taken up opens nothing before that has failed', () => {
  device.isReconnecting = true;
  lose();
  deviceState.value = 'CONNECTING';
  expect(names()).toEqual(['/main-page']);
  device.isReconnecting = false;
  deviceState.value = 'DISCONNECTED';
  expect(names()).toEqual(['/main-page', 'KoBottomComfirmDialog']);
});

test('who has moved on hears of it when they return, unless it is back by then', () => {
  void navigator.push('/Statictics', { deviceType: '' });
  lose();
  expect(names().at(-1)).toBe('/Statictics');
  navigator.back();
  expect(names().at(-1)).toBe('KoBottomComfirmDialog');

  void navigator.push('/Statictics', { deviceType: '' });
  lose();
  deviceState.value = 'SERVICE_DISCOVERED';
  navigator.back();
  expect(names()).toEqual(['/main-page']);
});

test('it can be reconnected from there, or left; a connection that was given up is no failure', async () => {
  const answer = (wantsToReconnect: boolean) => {
    lose();
    (navigator.top.value as Route<'KoBottomComfirmDialog'>).close(wantsToReconnect);
  };
  answer(true);
  await vi.waitFor(() => expect(device.link).toHaveBeenCalledOnce());
  expect(device.giveUp).not.toHaveBeenCalled();
  answer(false);
  await vi.waitFor(() => expect(device.giveUp).toHaveBeenCalledOnce());
  device.isGivenUp = true;
  lose();
  device.isGivenUp = false;
  device.isProvisioning = true;
  lose();
  bleEnvController.add(true); // As whenever someone comes back to the app, from the Wi-Fi settings too.
  expect([names(), device.reconnect.mock.calls, device.link.mock.calls.length]).toEqual([['/main-page'], [], 1]);
  device.isProvisioning = false;
  lose();
  guard.onClose();
  lose();
  expect(names()).toEqual(['/main-page']);
});
