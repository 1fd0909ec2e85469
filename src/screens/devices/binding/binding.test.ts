import { signal } from '@preact/signals';
import { beforeEach, expect, test, vi } from 'vitest';
import { newDeviceModel } from '../../../backend/device_model';
import type { BindReuqest } from '../../../backend/device_net';
import { AiLink } from '../../../devices/ai_link';
import type { BlueDeviceMsg } from '../../../devices/ble_plugin';
import { catalogue, kindOf, plainKinds } from '../../../devices/catalogue';
import { SimulatedBodyScale } from '../../../devices/simulated/body_scale';
import { loadTexts, locale } from '../../../l10n/translate';
import { Broadcast } from '../../../platform/broadcast';
import { FakeClock } from '../../../platform/fake/clock';
import { FakeHistory } from '../../../platform/fake/history';
import { Navigator, type Route, type RouteName } from '../../../platform/navigator';
import { ManualBindController } from './manual_bind_controller';
import { NewCommonBindController } from './new_common_bind_controller';
import { WeightBindController } from './weight_bind_controller';

let clock: FakeClock;
let navigator: Navigator;
let radio: Broadcast<BlueDeviceMsg>;
/** What the backend answers to the next requests */
let isAccepted: boolean;
let store: { deviceList: ReturnType<typeof rows>; bindDevice(request: BindReuqest): Promise<boolean> };
let requests: BindReuqest[];
const startScan = vi.fn();
const checkBleEnv = vi.fn(async () => true);
const service = { putController: vi.fn() };

const rows = () => catalogue.map((kind) => signal(newDeviceModel(kind)));
const names = () => navigator.stack.value.map(({ name }) => name);
const top = <N extends RouteName>(_name: N) => navigator.top.value as Route<N>;

beforeEach(async () => {
  await loadTexts('en');
  locale.value = 'en';
  vi.clearAllMocks();
  clock = new FakeClock();
  navigator = new Navigator(new FakeHistory(), { UnpackingVideoDialog: { kind: 'sheet' } });
  void navigator.push('/main-page');
  radio = new Broadcast();
  isAccepted = true;
  requests = [];
  store = {
    deviceList: rows(),
    async bindDevice(request) {
      requests.push(request);
      await Promise.resolve();
      const row = store.deviceList.find((one) => one.value.deviceCategory === request.deviceCategory)!;
      if (isAccepted) row.value = { ...row.value, id: 71, isBind: true, address: request.bluetoothAddress };
      return isAccepted;
    },
  };
});

async function search(kind: Parameters<typeof kindOf>[0] | null = null) {
  const deviceModel = kind && newDeviceModel(kindOf(kind));
  void navigator.push('/new_common_bind', { deviceModel });
  const manager = { checkBleEnv, stopScan: vi.fn(), scanResultController: radio };
  const page = new NewCommonBindController(top('/new_common_bind'), deviceModel, {
    store,
    service,
    manager,
    startScan,
    navigator,
    clock,
  });
  page.onInit();
  await clock.advance(0);
  return { page, manager, found: () => page.foundDevices.value.map((one) => [one.deviceCategory, one.address]) };
}

test('each of our devices nearby is listed once', async () => {
  const { page, found } = await search();
  expect([page.step.value, page.scanContent.value]).toEqual([0, 'Scanning… keep Bluetooth on']);
  radio.add({ id: 'a1', name: 'Hi-UMCA-7', address: 'C8:47' });
  radio.add({ id: 'A1', name: 'Hi-UMCA-7', address: '' });
  radio.add({ id: 'a2', name: 'Hi-UMCA-7', address: 'c8:47' });
  radio.add({ id: 'b1', name: "Somebody's speaker", address: 'C8:48' });
  await clock.advance(5000);
  radio.add({ id: 'c1', name: 'Hi-CIMOR-1', address: '' });
  expect(found()).toEqual([
    ['焰跃跳绳', 'C8:47'],
    ['棒棒糖跳绳', 'c1'],
  ]);
  expect([page.step.value, page.scanContent.value]).toEqual([1, 'Select a device to bind']);

  void page.start();
  expect(found()).toEqual([]);
});

test('opened for one kind, it looks for nothing else, and takes one without a name for it', async () => {
  const { found } = await search('hoop');
  radio.add({ id: 'a1', name: 'Hi-UMCA-7', address: '' });
  radio.add({ id: 'a2', name: 'Hi-GUW4830-57HJN-3', address: '' });
  radio.add({ id: 'a3', name: '', address: '' });
  expect(found()).toEqual([
    ['呼啦圈', 'a2'],
    ['呼啦圈', 'a3'],
  ]);
  expect(startScan.mock.calls).toEqual([['hoop']]);
});

test('where the person chooses from a list, the search lasts until that is closed', async () => {
  let close = () => {};
  startScan.mockReturnValueOnce(new Promise<void>((resolve) => (close = resolve)));
  const { page } = await search();
  await clock.advance(8000);
  expect(page.isScanning.value).toBe(true);
  close();
  await clock.advance(0);
  expect([page.isScanning.value, page.scanContent.value]).toEqual([false, 'No devices found']);
});

test('without Bluetooth, and after leaving, nothing is searched', async () => {
  checkBleEnv.mockResolvedValueOnce(false);
  const { page } = await search();
  expect([page.isScanning.value, page.scanContent.value]).toEqual([false, 'No devices found']);
  void page.start();
  page.onClose();
  await clock.advance(0);
  radio.add({ id: 'a1', name: 'Hi-UMCA-7', address: '' });
  expect([startScan.mock.calls, page.foundDevices.value, clock.pending]).toEqual([[], [], 0]);
});

test('a tap binds the device once and opens its page', async () => {
  const { page, manager } = await search();
  radio.add({ id: 'phone’s', name: 'Hi-UMCA-7', address: ' C8:47 ' });
  const [rope] = page.foundDevices.value;
  isAccepted = false;
  const refused = page.bind(rope!);
  expect([page.step.value, manager.stopScan.mock.calls.length]).toEqual([2, 1]);
  await refused;
  expect([page.step.value, names()]).toEqual([1, ['/main-page', '/new_common_bind']]);

  isAccepted = true;
  await Promise.all([page.bind(rope!), page.bind(rope!)]);
  const request = { deviceName: '焰跃跳绳', deviceCategory: '焰跃跳绳', bluetoothAddress: 'C8:47' };
  expect(requests).toEqual([request, request]);
  expect(navigator.top.value).toMatchObject({ name: '/base_device_detail', arguments: 71 });
  expect(store.deviceList[2]!.value.localDeviceState.id).toBe('phone’s');
  expect(service.putController).toHaveBeenCalledOnce();
  await clock.advance(1000);
  expect(names()).toEqual(['/main-page', '/base_device_detail']);
});

test('a slide board’s page shows how to unpack it, unless it was left at once', async () => {
  const bind = async (isLeft = false) => {
    const { page } = await search();
    radio.add({ id: 'a1', name: 'Hi-ZRNXJ-1', address: '' });
    const binding = page.bind(page.foundDevices.value[0]!);
    if (isLeft) navigator.back();
    await binding;
    page.onClose();
  };
  await bind();
  await clock.advance(800);
  expect(names()).toEqual(['/main-page', '/base_device_detail', 'UnpackingVideoDialog']);
  navigator.backTo('/main-page');
  await bind();
  navigator.back();
  await clock.advance(800);
  expect(names()).toEqual(['/main-page']);
  await bind(true);
  await clock.advance(800);
  expect(names()).toEqual(['/main-page']);
});

test('by hand a kind is found by its name in either language, and opens where it is bound', () => {
  const bindDevice = vi.fn();
  const choose = (text: string) => {
    void navigator.push('/manual_bind');
    const nomal = { deviceList: signal(plainKinds.map((kind) => ({ ...kind, isBind: false }))), bindDevice };
    const manual = new ManualBindController(top('/manual_bind'), { store, nomal, navigator, canWeigh: true });
    manual.searchText.value = text;
    const found = manual.searchResults.value.map(({ name }) => name);
    manual.searchResults.value[0]?.jumpToBind?.();
    const opened = names().at(-1);
    navigator.backTo('/main-page');
    return [found, opened];
  };
  const ropes = ['焰跃跳绳', '棒棒糖跳绳', '勒洛跳绳', '跳绳机'];
  expect(choose('跳绳')).toEqual([ropes, '/new_common_bind']);
  expect(choose('ROPE')).toEqual([ropes, '/new_common_bind']);
  expect(choose('scale')).toEqual([['体脂秤'], '/weight_bind']);
  expect(choose('变形')).toEqual([['变形健身车'], '/manual_bind']);
  expect(bindDevice).toHaveBeenCalledWith('变形健身车', expect.objectContaining({ name: '/manual_bind' }));
  expect(choose('xyz')).toEqual([[], '/manual_bind']);
});

async function openScale() {
  const scale = new SimulatedBodyScale(clock);
  const link = new AiLink(scale);
  void navigator.push('/weight_bind', store.deviceList[0]!.value);
  const page = new WeightBindController(top('/weight_bind'), link, store, navigator);
  void page.onInit();
  await clock.advance(0);
  const stepOn = async (mac: string) => {
    scale.mac = mac;
    scale.weigh(62.5);
    await clock.advance(2000);
    return page.weightData.value.weight;
  };
  return { scale, link, page, stepOn };
}

test('the scale whose reading was confirmed is bound', async () => {
  const { scale, link, page, stepOn } = await openScale();
  expect(await stepOn('a neighbour’s')).toBe('625');
  await page.searchAgain();
  expect(page.weightData.value.weight).toBe('');
  expect(await stepOn('C8:47')).toBe('625');
  await Promise.all([page.bind(), page.bind()]);
  expect(requests).toEqual([{ deviceName: '体脂秤', deviceCategory: '体脂秤', bluetoothAddress: 'C8:47' }]);
  expect(names()).toEqual(['/main-page', '/weight_detail']);

  // The next page uses the plugin now; this one closes late.
  void link.bindBleService();
  const unbind = vi.spyOn(scale, 'unBindBleService');
  page.onClose();
  expect(unbind).not.toHaveBeenCalled();
});

test('a scale that the backend refuses weighs all the same', async () => {
  const { page, stepOn } = await openScale();
  await stepOn('C8:47');
  isAccepted = false;
  await page.bind();
  expect(names()).toEqual(['/main-page', '/weight_detail']);
});

test('a scale page that was left while it prepared doesn’t start to search', async () => {
  const scale = new SimulatedBodyScale(clock);
  const scan = vi.spyOn(scale, 'startScan');
  void navigator.push('/weight_bind', store.deviceList[0]!.value);
  const page = new WeightBindController(top('/weight_bind'), new AiLink(scale), store, navigator);
  void page.onInit();
  page.onClose();
  await clock.advance(100);
  expect(scan).not.toHaveBeenCalled();
});
