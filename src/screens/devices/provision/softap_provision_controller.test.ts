import { signal } from '@preact/signals';
import { beforeEach, expect, test, vi } from 'vitest';
import type { WifiProvisionStatus } from '../../../devices/device_texts';
import { SmartBikeController } from '../../../devices/kinds/smart_bike_controller';
import { connected } from '../../../devices/simulated/connected';
import { SimulatedSmartBike } from '../../../devices/simulated/smart_bike';
import { SoftApNetworkBinder } from '../../../devices/softap_network_binder';
import { SoftApProvisionClient } from '../../../devices/softap_provision_client';
import { loadTexts, locale } from '../../../l10n/translate';
import { wait } from '../../../platform/clock';
import type { Route } from '../../../platform/navigator';
import { showToast } from '../../../ui/toast';
import { SoftApProvisionController } from './softap_provision_controller';

vi.mock('../../../ui/toast', () => ({ showToast: vi.fn() }));

const joinHotspot = "Phone: join the bike's hotspot";
const joinCafé = "Phone: join a café's Wi-Fi";

/** A bike that stands connected beside the phone, which is in the Wi-Fi "Home" */
async function open({ wifi = 0, wifiStatus = 'notProvisioned' as WifiProvisionStatus } = {}) {
  const all = await connected('smart_bike', SmartBikeController, (clock) => new SimulatedSmartBike(clock));
  const { clock, controller: bike, device, navigator } = all;
  device.wifi = wifi;
  bike.deviceModel.value = { ...bike.deviceModel.value, isBind: true };
  await clock.advance(3000);
  bike.wifiStatus.value = wifiStatus;
  void navigator.push('/softap_provision', {
    alreadyBound: true,
    mac: '',
    deviceCategory: '智能健身车',
    deviceName: '智能健身车',
    wifiStatus,
  });
  const binder = new SoftApNetworkBinder(device.portal);
  const isInForeground = signal(true);
  const provision = new SoftApProvisionController(navigator.top.value as Route<'/softap_provision'>, {
    bike,
    client: new SoftApProvisionClient(binder, clock),
    binder,
    phone: device.portal,
    lifecycle: { isInForeground },
    navigator,
    clock,
  });
  provision.onInit();
  await clock.advance(0);
  const press = (label: string) => device.buttons[label as keyof typeof device.buttons]();
  return { ...all, bike, provision, isInForeground, press };
}

const toasts = () =>
  vi
    .mocked(showToast)
    .mock.calls.splice(0)
    .map(([text]) => text);

beforeEach(async () => {
  await loadTexts('en');
  locale.value = 'en';
  toasts();
});

test('a bike gets its Wi-Fi, and is connected again until it is online', async () => {
  const { clock, bike, provision, isInForeground, navigator, press } = await open();
  expect([provision.ssid.value, provision.phoneAps.value.length]).toEqual(['Home', 4]);
  provision.password.value = 'sunflower';
  provision.confirmCredentials();
  await clock.advance(5000);
  expect([provision.phase.value, provision.watching.value, bike.isConnect, bike.isProvisioning]).toEqual([
    'guide',
    true,
    false,
    true,
  ]);

  press(joinHotspot);
  isInForeground.value = false;
  isInForeground.value = true;
  await clock.advance(0); // It looks at once.
  expect([provision.phase.value, provision.busy.value]).toEqual(['done', true]);
  await clock.advance(4000);
  expect(provision.busy.value).toBe(false);
  provision.finish();
  provision.onClose();
  await clock.advance(15_000);
  expect([bike.wifiStatus.value, bike.isProvisioning, navigator.top.value?.name]).toEqual([
    'connected',
    false,
    '/main-page',
  ]);
  expect(toasts()).toEqual([
    'SoftAP connected — submitting…',
    'Submitting…',
    'Credentials saved. Bike is joining your Wi‑Fi…',
    'Reconnecting… checking if the bike is online',
    'Bike is online',
  ]);
});

test('a wrong password is mended among the networks that the bike sees', async () => {
  const { clock, provision, press } = await open();
  provision.password.value = 'short';
  provision.confirmCredentials();
  press(joinHotspot);
  await clock.advance(300);
  const { busy, phase, errorText, portal } = provision;
  expect([phase.value, busy.value]).toEqual(['guide', true]);
  await clock.advance(600); // The second attempt
  expect([phase.value, busy.value, portal.savedSsids.value, portal.portalAps.value.map(({ ssid }) => ssid)]).toEqual([
    'portal',
    false,
    ['Home'],
    ['Home', 'Sunflower Street 12, second floor', 'Library'],
  ]);
  expect(errorText.value).toContain('could not join');

  provision.password.value = '';
  await provision.submit();
  expect(toasts().at(-1)).toBe('Enter the Wi-Fi password');
  provision.selectPhoneAp(portal.portalAps.value[2]!);
  void provision.submit();
  void provision.submit();
  await clock.advance(0);
  expect([phase.value, errorText.value]).toEqual(['done', '']);
});

test('a bike that refuses a Wi-Fi and lists none is left in peace for a moment, in which the Wi-Fi can be changed', async () => {
  const { clock, device, provision, press } = await open();
  const submissions: unknown[] = [];
  vi.spyOn(device.portal, 'softApHttp').mockImplementation(async ({ path }) => {
    await wait(clock, 30);
    if (path === '/submit') submissions.push(path);
    const body = { '/saved/list': '[]', '/submit': '{"success":false,"error":"Flash full"}' }[path] ?? '';
    return { statusCode: 200, body };
  });
  provision.confirmCredentials();
  press(joinHotspot);
  await clock.advance(2000);
  expect([submissions.length, provision.phase.value, provision.busy.value]).toEqual([1, 'guide', false]);
  await clock.advance(2000);
  expect(submissions.length).toBe(2);
  provision.editCredentials();
  await clock.advance(5000);
  expect([submissions.length, provision.phase.value]).toEqual([2, 'credentials']);
});

test('a café’s login page gets nothing; the bike is waited for until the page closes', async () => {
  const { clock, device, provision, press } = await open();
  const http = vi.spyOn(device.portal, 'softApHttp');
  provision.confirmCredentials();
  press(joinCafé);
  await clock.advance(5000);
  expect([provision.phase.value, provision.watching.value]).toEqual(['guide', true]);
  expect(provision.errorText.value).toContain('HTML instead of JSON');
  expect(http.mock.calls.some(([{ httpMethod }]) => httpMethod === 'POST')).toBe(false);

  provision.onClose();
  http.mockClear();
  press(joinHotspot);
  await clock.advance(10_000);
  expect([http.mock.calls.length, provision.phase.value]).toEqual([0, 'guide']);
});

test('a bike with a Wi-Fi has to forget it first', async () => {
  const { clock, device, bike, provision, navigator } = await open({ wifi: 2, wifiStatus: 'connected' });
  expect([provision.phase.value, provision.watching.value, provision.phoneAps.value]).toEqual(['guide', false, []]);
  const answer = async (isSure: boolean) => {
    void provision.clearWifiForReprovision();
    (navigator.top.value as Route<'KoBottomComfirmDialog'>).close(isSure);
    await clock.advance(1000);
  };
  await answer(false);
  expect(device.wifi).toBe(2);
  await answer(true);
  expect([device.wifi, provision.phase.value, provision.wifiStatus.value]).toEqual([
    0,
    'credentials',
    'notProvisioned',
  ]);
  expect(bike.isConnect).toBe(false);

  toasts();
  await provision.clearWifiForReprovision();
  expect(toasts()).toEqual(['Connect the bike first']);
});

test('a bike that tells of its Wi-Fi after the page has opened has to forget it, too', async () => {
  const { clock, bike, provision } = await open({ wifi: 2, wifiStatus: 'unknown' });
  expect(provision.phase.value).toBe('credentials');
  bike.wifiStatus.value = 'connected';
  provision.confirmCredentials();
  await clock.advance(1000);
  expect([provision.phase.value, provision.isConfigured.value, provision.watching.value]).toEqual([
    'guide',
    true,
    false,
  ]);
  expect(bike.isConnect).toBe(true);
});

test('a bike that stays offline, and one that is unbound meanwhile', async () => {
  const stays = await open();
  stays.provision.finish();
  await stays.clock.advance(95_000);
  expect(toasts()).toEqual([
    'Reconnecting… checking if the bike is online',
    expect.stringContaining('Could not confirm'),
  ]);

  const gone = await open();
  gone.provision.finish();
  await gone.clock.advance(3000);
  gone.bike.deviceModel.value = { ...gone.bike.deviceModel.value, isBind: false };
  await gone.clock.advance(95_000);
  expect(toasts().length).toBe(1);
});
