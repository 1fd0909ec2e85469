import { beforeEach, expect, test, vi } from 'vitest';
import { showToast } from '../../ui/toast';
import { connected } from '../simulated/connected';
import { SimulatedDevice } from '../simulated/simulated_device';
import { SimulatedSmartBike } from '../simulated/smart_bike';
import { SmartBikeController } from './smart_bike_controller';
import { parseNotify } from './smart_bike_protocol';

vi.mock('../../ui/toast', () => ({ showToast: vi.fn() }));
beforeEach(() => void vi.mocked(showToast).mockClear());

/** One that says only what a test has it say */
const silent = () => connected('smart_bike', SmartBikeController, () => new SimulatedDevice('smart_bike'));
const simulated = () => connected('smart_bike', SmartBikeController, (clock) => new SimulatedSmartBike(clock));

const [battery, info, mac, wifi, realdata] = [
  'aa55020200fe',
  'aa55020400fc',
  'aa55021003ed',
  'aa55021004ec',
  'aa55021002ee',
];
const clearWifi = 'aa55021200ee';

test.each([
  ['55AA020264', ['0264']],
  ['55aa0202641c 55aa020c0200', ['0264', '0C02']],
  ['0055AA0202641C', ['0264']],
  ['055AA0202641C', []],
  ['55AA0055AA0109F755AA020C02', ['09', '0C02']],
  ['55AA110400010203040506070809', []],
  ['55AA0202641C55AA110400', ['0264']],
  ['', []],
  ['AA55020264', []],
])('the frames in %j', (message, bodies) => {
  expect(parseNotify(message)).toEqual(bodies);
});

/** Level 5, 25 km/h, 12.3 kcal, 15 W */
const ride = (seconds: string, metres: string) => `55AA110400000400${seconds}FA007B009600${metres}0000FF`;

test('a connected bike is asked for everything, then for the ride until it falls silent', async () => {
  const { clock, device } = await silent();
  await clock.advance(1300);
  expect(device.heard.splice(0)).toEqual([battery, info, mac, wifi, realdata]);
  await clock.advance(30_000);
  expect(device.heard.splice(0)).toEqual([...Array(5).fill(realdata), wifi, ...Array(4).fill(realdata)]);

  device.say('FF');
  await clock.advance(5000);
  expect(device.heard).toEqual([]);
  device.say('55AA020264');
  for (let second = 0; second < 16; second++) {
    await clock.advance(1000);
    device.say('55AA0206411C');
  }
  expect(device.heard.slice(-4)).toEqual([realdata, realdata, wifi, battery]);
  device.isAway = true;
  device.heard.length = 0;
  await clock.advance(40_000);
  expect([device.heard, clock.pending]).toEqual([[], 0]);
});

test('what it says, whole and in pieces', async () => {
  const { clock, device, controller: bike } = await silent();
  const shown = () => [
    bike.levelLabel.value,
    bike.timeLabel.value,
    bike.speedLabel.value,
    bike.powerLabel.value,
    bike.caloriesLabel.value,
    bike.distanceKmLabel.value,
  ];
  expect(shown()).toEqual(['0', '00:00', '0.0', '0.0', '0.0', '0.00']);
  device.say(`55AA020255${'A9'}${ride('4C1D', 'D007')}`);
  expect([...shown(), bike.batteryLabel.value]).toEqual(['5', '125:00', '25.0', '15.0', '12.3', '2.00', '85%']);
  for (const hex of ['', '55AA', '55AA1104', ride('0100', '0100').slice(0, 36), '55AA0102', '55AA01040000'])
    device.say(hex);
  expect(shown()[1]).toBe('125:00');

  const label = (code: string) => {
    device.say(`55AA0202${code}`);
    return [bike.batteryLabel.value, bike.battery.value];
  };
  expect(['00', '96', 'FE', 'FF', '01'].map(label)).toEqual([
    ['即将关机', 85],
    ['85%', 85],
    ['充电完成', 254],
    ['充电中', 255],
    ['1%', 1],
  ]);

  await clock.advance(1300);
  expect(bike.wifiStatusLabel.value).toBe('查询中…');
  const wifiLabel = (state: string) => {
    device.say(`55AA020C${state}`);
    return bike.wifiStatusLabel.value;
  };
  expect(['00', '01', '02', '03'].map(wifiLabel)).toEqual(['未配网', '未联网', '已联网', '配网未知']);
  device.drop();
  expect(bike.wifiStatusLabel.value).toBe('连接后可查看');
  expect(shown()).toEqual(['5', '125:00', '0.0', '0.0', '12.3', '2.00']); // Nothing of it is live any more.
});

test('its own address takes the place of one that was made up, and its version is noted once', async () => {
  const { device, controller: bike } = await silent();
  const noted = vi.spyOn(bike.firmware, 'updateDeviceVersionCode').mockResolvedValue(true);
  const { address } = bike.deviceModel.peek();
  device.say('55AA070BA1B2C3D4E5F600');
  expect(bike.deviceModel.peek().address).toBe(address);
  bike.deviceModel.value = { ...bike.deviceModel.peek(), id: 72, address: 'a1b2c3d4-0000-1000-8000-00805f9b34fb' };
  device.say('55AA060BA1B2C3D4E500');
  device.say('55AA070BA1B2C3D4E5F600');
  expect(bike.deviceModel.peek().address).toBe('F6:E5:D4:C3:B2:A1');

  device.say('55AA0509312E3520');
  bike.deviceModel.value = { ...bike.deviceModel.peek(), moduleVersion: '1.5' };
  device.say('55AA0509312E3520');
  expect(noted.mock.calls).toEqual([['1.5']]);
});

test('each ride is uploaded once, with the link or when the next one begins', async () => {
  const { clock, device, controller: bike, uploaded, user } = await silent();
  device.say(ride('2C01', 'D007'));
  device.drop();
  await bike.link();
  device.drop();
  await bike.link();
  await clock.advance(500);
  device.say(ride('5802', 'A00F')); // It went on meanwhile.
  device.say(ride('0000', '0000'));
  device.say(ride('0A00', '3200'));
  bike.disconnect();
  expect(uploaded().map(([seconds, metres]) => [seconds, metres])).toEqual([
    [300, 2000],
    [300, 2000],
    [10, 50],
  ]);
  user.userData.value = { ...user.userData.value, userId: 8 };
  expect(bike.distanceKmLabel.value).toBe('0.00');
});

test('forgetting its Wi-Fi: asked once, told once, and known until the next connection', async () => {
  const { clock, device, controller: bike } = await simulated();
  await clock.advance(3000);
  expect(bike.wifiStatus.value).toBe('connected');
  device.heard.length = 0;
  const outcomes = Promise.all([bike.factoryReset(), bike.clearWifiProvision(false)]);
  await clock.advance(1000);
  expect([await outcomes, device.heard, device.isConnected]).toEqual([[true, true], [clearWifi], false]);
  expect([bike.wifiStatus.value, vi.mocked(showToast).mock.calls]).toEqual([
    'notProvisioned',
    [['已清除配网，请重新连接 SoftAP 完成配网。']],
  ]);
  await bike.link();
  await clock.advance(0);
  device.drop();
  expect([bike.wifiStatus.value, await bike.factoryReset()]).toEqual(['unknown', false]);
  expect(showToast).toHaveBeenLastCalledWith('请先连接设备');
});

test.each([
  ['restarts without a word', 300, true, 'notProvisioned'],
  ['was lost before it heard of it', 100, false, 'unknown'],
  ['says nothing', 6000, false, 'unknown'],
])('a bike that %s', async (_, milliseconds, isCleared, status) => {
  const { clock, device, controller: bike } = await silent();
  await clock.advance(2000);
  const outcome = bike.clearWifiProvision(false);
  await clock.advance(milliseconds);
  device.drop();
  expect([await outcome, bike.wifiStatus.value, bike.isGivenUp]).toEqual([isCleared, status, isCleared]);
});
