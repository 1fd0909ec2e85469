import { beforeEach, expect, test, vi } from 'vitest';
import type { DeviceData, OTAData } from '../../backend/device_net';
import type { Reply } from '../../backend/reply';
import { DevicesStore } from '../../devices/devices_store';
import { NomalDevicesStore } from '../../devices/nomal_devices_store';
import { loadTexts, locale } from '../../l10n/translate';
import { FakeHistory } from '../../platform/fake/history';
import { MemoryDisk } from '../../platform/fake/memory_disk';
import { Navigator, type Route, type RouteName } from '../../platform/navigator';
import { StorageService } from '../../platform/storage_service';
import { DeviceController } from './device_controller';
import { DeviceInfoController } from './device_info_controller';
import { DeviceManageController } from './device_manage_controller';
import { NomalDeviceController } from './nomal_device_controller';

const done: Reply<null> = { ok: true, data: null };
const refused: Reply<null> = { ok: false, why: 'refused', message: '错误', code: 500 };
const offer = { versionCode: '3.2' } as OTAData;
const device = (id: number, deviceCategory: string) =>
  ({
    id,
    deviceCategory,
    deviceName: deviceCategory,
    bluetoothAddress: `of ${id}`,
    moduleVersion: '3.0',
  }) as DeviceData;

/** What the backend has bound, and says to changes */
let backend: { devices: DeviceData[]; plain: string[]; answer: Reply<null> };
let navigator: Navigator;
let storage: StorageService;
let store: DevicesStore;
let nomal: NomalDevicesStore;
let devices: DeviceController;
const net = {
  homeIndex: async () => ({ ok: true as const, data: backend.devices.map((one) => ({ ...one, isBind: '是' })) }),
  bind: async () => done,
  unbind: vi.fn(async ({ id }: { id: number }) => {
    if (backend.answer.ok) backend.devices = backend.devices.filter((one) => one.id !== id);
    return backend.answer;
  }),
  updateDeviceName: vi.fn(async () => done),
  updateDeviceVersion: async () => done,
  updateDeviceProductType: async () => done,
  queryNomalBindDevice: async () => ({
    ok: true as const,
    data: backend.plain.map((deviceCategory) => ({ deviceCategory, isBind: '是' })),
  }),
  bindNomal: async () => done,
  unbindNomal: async () => backend.answer,
  queryDeviceOTA: async () => ({ ok: true as const, data: offer }),
};
const bike = { isConnect: false, resyncFromDevice: vi.fn(), factoryReset: vi.fn() };
const service = { putController: vi.fn(), getBleControllerByCategory: () => bike as never };

const names = () => navigator.stack.value.map(({ name }) => name);
const top = <N extends RouteName>(_name: N) => navigator.top.value as Route<N>;
const openInfo = async (id: number) => {
  void navigator.push('/device_info', { id });
  const info = new DeviceInfoController(top('/device_info'), { store, service, net, navigator });
  await info.onInit();
  return info;
};

beforeEach(async () => {
  await loadTexts('en');
  locale.value = 'en';
  vi.clearAllMocks();
  backend = { devices: [device(7, '焰跃跳绳'), device(8, '体脂秤')], plain: ['健身滑板(标准款)'], answer: done };
  navigator = new Navigator(new FakeHistory(), {
    KoBottomComfirmDialog: { kind: 'sheet' },
    KoInputDialog: { kind: 'dialog' },
  });
  void navigator.push('/main-page');
  storage = await StorageService.open(new MemoryDisk());
  const user = { onLogout: () => () => {} };
  store = new DevicesStore(net, storage, () => {}, user);
  nomal = new NomalDevicesStore(net, navigator, user);
  devices = new DeviceController({ store, nomal, service, storage, navigator, canWeigh: true });
  await Promise.all([store.updateDeviceListByNet(), nomal.updateDeviceListByNet()]);
});

test('the catalogue shows each series, five kinds at first', () => {
  const shown = () => [devices.shown.value.length, devices.filtered.value.length, devices.hasMore.value];
  expect(shown()).toEqual([5, 22, true]);
  devices.toggleCatalog();
  expect(shown()).toEqual([22, 22, true]);
  devices.setCatalogFilter(1);
  expect(shown()).toEqual([5, 5, false]);
  devices.setCatalogFilter(2);
  expect(shown()).toEqual([15, 15, true]); // Neither the scale nor the plain waist machine is in a series.
});

test('the summary counts plain devices as bound, never as connected', async () => {
  expect(devices.summary.value).toBe('0 connected · 3 bound');
  const rope = store.boundAs(7)!;
  rope.value = { ...rope.value, localDeviceState: { ...rope.value.localDeviceState, state: 'SERVICE_DISCOVERED' } };
  expect(devices.summary.value).toBe('1 connected · 3 bound');
  Object.assign(backend, { devices: [] });
  await Promise.all([store.updateDeviceListByNet(), nomal.unBindDevice('健身滑板(标准款)')]);
  expect(devices.summary.value).toBe('No devices bound yet');
});

test('nobody is told that they have no devices before the backend says so', async () => {
  const homeIndex = vi.spyOn(net, 'homeIndex').mockResolvedValueOnce({ ...refused, why: 'server' } as never);
  const user = { onLogout: () => () => {} };
  store = new DevicesStore(net, storage, () => {}, user);
  nomal = new NomalDevicesStore(net, navigator, user);
  backend.plain = [];
  devices = new DeviceController({ store, nomal, service, storage, navigator, canWeigh: true });
  const seen: string[] = [];
  devices.summary.subscribe((summary) => void seen.push(summary));
  devices.load();
  await vi.waitFor(() => expect(devices.state.value).toBe('failed'));
  devices.load();
  await vi.waitFor(() => expect(devices.state.value).toBe('shown'));
  expect(seen).toEqual(['Loading', 'Couldn’t load your devices', 'Loading', '0 connected · 2 bound']);
  homeIndex.mockRestore();
});

test.each([
  ['焰跃跳绳', '/base_device_detail', 7],
  ['体脂秤', '/weight_detail', { id: 8 }],
  ['健身滑板(标准款)', '/nomal_device', { data: { isBind: true } }],
])('%s opens on its own page', (category, page, given) => {
  devices.catalogue.value.find(({ name }) => name === category)!.open();
  expect(navigator.top.value).toMatchObject({ name: page, arguments: given });
});

test('what is missing is bound, the scale on its own page', () => {
  const add = (category: string) => devices.catalogue.value.find(({ name }) => name === category)!.add!();
  add('呼啦圈');
  expect(navigator.top.value).toMatchObject({
    name: '/new_common_bind',
    arguments: { deviceModel: { deviceCategory: '呼啦圈' } },
  });
  add('体脂秤');
  expect(navigator.top.value).toMatchObject({ name: '/weight_bind', arguments: { deviceCategory: '体脂秤' } });
});

test('where nothing reads the scale, the catalogue says so and doesn’t offer it', () => {
  const inBrowser = new DeviceController({ store, nomal, service, storage, navigator, canWeigh: false });
  const [scale, roller] = inBrowser.catalogue.value;
  expect(scale).toMatchObject({ sub: 'The app can’t read this scale yet', add: undefined });
  expect(roller).toMatchObject({ sub: 'Connects by Bluetooth', add: expect.any(Function) });
});

test('a device is left once it is unbound, and not when the backend refuses', async () => {
  const unbind = async (sure: boolean) => {
    const unbinding = info.unbind();
    top('KoBottomComfirmDialog').close(sure);
    await unbinding;
    return names();
  };
  const info = await openInfo(7);
  expect(await unbind(false)).toEqual(['/main-page', '/device_info']);
  backend.answer = refused;
  expect(await unbind(true)).toEqual(['/main-page', '/device_info']);
  backend.answer = done;
  expect(await unbind(true)).toEqual(['/main-page']);
  expect(net.unbind).toHaveBeenCalledTimes(2);
});

test('whoever went elsewhere while a device was being unbound stays there', async () => {
  const info = await openInfo(7);
  const unbinding = info.unbind();
  top('KoBottomComfirmDialog').close(true);
  navigator.back();
  void navigator.push('/device_manage');
  await unbinding;
  expect(names()).toEqual(['/main-page', '/device_manage']);
});

test('a name is checked before it is kept', async () => {
  const info = await openInfo(7);
  const renaming = info.rename();
  const dialog = top('KoInputDialog');
  expect(dialog.arguments.text).toBe('UMCA jump rope');
  expect(['跳绳 2_a-b?', '', 'Mine!', '我的，绳', '🪢'].map(dialog.arguments.accept!)).toEqual([
    true,
    true,
    false,
    false,
    false,
  ]);
  dialog.close('');
  await renaming;
  expect(net.updateDeviceName).toHaveBeenCalledWith(7, '');
});

test('a device that is no longer bound has no information', async () => {
  await openInfo(99);
  expect(names()).toEqual(['/main-page']);
});

test('only a connected bike is reset, and its page closes then', async () => {
  backend.devices.push(device(9, '智能健身车'));
  const info = await openInfo(9);
  const reset = async () => {
    const resetting = info.factoryReset();
    top('KoBottomComfirmDialog').close(true);
    await resetting;
    return [bike.factoryReset.mock.calls.length, names().length];
  };
  expect(await reset()).toEqual([0, 2]);
  bike.isConnect = true;
  expect(await reset()).toEqual([1, 1]);
});

test('all devices are looked after in one place', async () => {
  const manage = new DeviceManageController({ devices, store, nomal, net, navigator });
  manage.onInit();
  await vi.waitFor(() => expect([...manage.otaByDeviceId.value.keys()]).toEqual([8, 7]));

  const leaving: number[] = [];
  manage.leaving.subscribe(({ size }) => void leaving.push(size));
  const unbinding = manage.unbindNomal('健身滑板(标准款)');
  top('KoBottomComfirmDialog').close(true);
  await unbinding;
  expect([leaving, devices.boundNomal.value]).toEqual([[0, 1, 0], []]);
});

test('a plain device counts as the open one, and has the courses of its smart sister', async () => {
  devices.jumpToNomalDetail(devices.boundNomal.value[0]!);
  const trackEvent = vi.fn();
  const page = new NomalDeviceController(top('/nomal_device'), { store, nomal, track: { trackEvent }, navigator });
  page.onInit();
  expect([store.currentDeviceCategory, page.deviceCategory]).toEqual(['健身滑板(标准款)', '健身滑板']);
  expect(trackEvent.mock.calls).toEqual([['设备训练页面'], ['设备训练页面_健身滑板(标准款)']]);

  const unbinding = page.unbind();
  top('KoBottomComfirmDialog').close(true);
  await unbinding;
  expect([names(), devices.boundNomal.value]).toEqual([['/main-page'], []]);
});
