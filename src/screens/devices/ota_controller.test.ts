import { beforeEach, expect, test, vi } from 'vitest';
import type { OTAData } from '../../backend/device_net';
import { BaseDeiviceController } from '../../devices/base_deivice_controller';
import { connected } from '../../devices/simulated/connected';
import { withFirmware } from '../../devices/simulated/firmware';
import { SimulatedDevice } from '../../devices/simulated/simulated_device';
import { loadTexts, locale } from '../../l10n/translate';
import type { Route } from '../../platform/navigator';
import { showToast } from '../../ui/toast';
import { OTAController } from './ota_controller';

vi.mock('../../ui/toast', () => ({ showToast: vi.fn() }));

const identify = 'f000ffc1-0451-4000-b000-000000000000';
const block = (number: number) => `${number}`.repeat(32);
/** Four blocks: 1111…, 2222…, 3333…, 4444… */
const image = Uint8Array.from({ length: 64 }, (_, index) => 0x11 * (1 + Math.floor(index / 16)));

async function open(response: () => Response, upgradeLink = 'https://example.com/firmware.bin') {
  const all = await connected(
    'll_rope',
    BaseDeiviceController,
    () => new SimulatedDevice('ll_rope', withFirmware('ll_rope')),
  );
  const { controller: device, clock, navigator } = all;
  const otaData = { versionCode: '3.2', upgradeLink } as OTAData;
  void navigator.push('/ota', { otaData, deviceCategory: '勒洛跳绳' });
  const fetched = vi.fn(async () => response());
  const ota = new OTAController(navigator.top.value as Route<'/ota'>, {
    service: { getBleControllerByCategory: () => device },
    fetch: fetched,
    clock,
  });
  ota.onInit();
  await clock.advance(0);
  const start = async () => {
    void ota.startUpdate();
    void ota.startUpdate();
    for (let turn = 0; turn < 5; turn++) await clock.advance(0); // The file arrives in pieces.
  };
  const say = async (hex: string, milliseconds = 0) => {
    all.device.say(hex, identify);
    await clock.advance(milliseconds);
  };
  const toasts = () => vi.mocked(showToast).mock.calls.map(([text]) => text);
  return { ...all, ota, fetched, start, say, toasts };
}

beforeEach(async () => {
  await loadTexts('en');
  locale.value = 'en';
  vi.mocked(showToast).mockClear();
});

test('a device is sent its firmware, and leads', async () => {
  const { clock, device, ota, fetched, start, say, navigator, toasts } = await open(() => new Response(image));
  await start();
  expect([fetched.mock.calls.length, device.heard.splice(0), ota.progress.value]).toEqual([1, [block(1)], 0]);

  await say('03020000000000000000', 60); // A version that was asked for before
  expect(device.heard).toEqual([]);
  await say('0000', 45);
  expect(device.heard.splice(0)).toEqual([`0000${block(1)}`, `0100${block(2)}`, `0200${block(3)}`]);
  await say('0100', 15); // One got lost.
  expect([device.heard.splice(0), ota.otaState.value, toasts()]).toEqual([
    [`0100${block(2)}`],
    'UPDATING',
    ['Something went wrong with the update'],
  ]);
  await clock.advance(60);
  expect([device.heard, ota.otaState.value]).toEqual([[`0200${block(3)}`, `0300${block(4)}`], 'FINSHED']);

  await say('EEEE');
  expect([navigator.top.value?.name, toasts().at(-1)]).toEqual(['/main-page', 'Update successful']);
});

test('progress: a third of the way is the download', async () => {
  const { clock, ota, start, say } = await open(() => new Response(image, { headers: { 'content-length': '64' } }));
  await start();
  expect(ota.progress.value).toBe(0.3);
  await say('0000', 30);
  expect(ota.progress.value).toBeCloseTo(0.65);
  await clock.advance(30);
  expect(ota.progress.value).toBe(1);
});

const bytes = (length: number, announced = length) =>
  new Response(new Uint8Array(length), { headers: { 'content-length': `${announced}` } });

test.each<[string, () => Response, string?]>([
  ['without encryption', () => bytes(64), 'http://example.com/firmware.bin'],
  ['no address', () => bytes(64), ''],
  ['missing', () => new Response('not found', { status: 404 })],
  ['cut short', () => bytes(48, 64)],
  ['not made of blocks', () => bytes(63)],
  ['empty', () => bytes(0)],
  ['longer than blocks can be numbered', () => bytes(0x10_0010)],
])('firmware %s never reaches the device, and can be tried again', async (_, response, link) => {
  const { device, ota, start, toasts } = await open(response, link);
  await start();
  expect([device.heard, ota.otaState.value, ota.progress.value, toasts()]).toEqual([
    [],
    'DEFALT',
    0,
    ['Download failed'],
  ]);
});

test('a device that says nothing can be tried again; one that is lost closes the page and ends it', async () => {
  const { clock, device, ota, start, say, navigator, toasts } = await open(() => new Response(image));
  await start();
  await clock.advance(10_000);
  expect(ota.otaState.value).toBe('DEFALT');
  await start();
  await say('0000', 15);
  device.drop();
  expect([navigator.top.value?.name, toasts().at(-1)]).toEqual(['/main-page', 'Device Bluetooth disconnected']);
  ota.onClose();
  await clock.advance(0); // The link is back by then.
  expect(clock.pending).toBe(0);
});
