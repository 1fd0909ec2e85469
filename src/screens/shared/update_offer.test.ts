import { signal } from '@preact/signals';
import { expect, test, vi } from 'vitest';
import type { UpGradeData } from '../../backend/home_net';
import { FakeHistory } from '../../platform/fake/history';
import { Navigator } from '../../platform/navigator';
import { showToast } from '../../ui/toast';
import { UpdateOffer } from './update_offer';

vi.mock('../../ui/toast', () => ({ showToast: vi.fn() }));

const newest: UpGradeData = {
  mandatoryUpgrade: '否',
  updateContent: 'Faster',
  upgradePackage: 'https://example.com/app.apk',
  version: '0.9.0',
  showTip: '是',
};

async function start(
  data: Partial<UpGradeData> = {},
  isDownloading = false,
  way: 'upgrade' | 'check' = 'upgrade',
  mayAsk = signal(true),
) {
  const navigator = new Navigator(new FakeHistory());
  void navigator.push('/main-page');
  const net = { upgrade: vi.fn(async () => ({ ok: true, data: { ...newest, ...data } }) as const) };
  const installer = { isDownloading: () => isDownloading, installOrDownload: vi.fn(async () => {}) };
  void new UpdateOffer(net, navigator, installer, '1.0.0')[way](new AbortController().signal, mayAsk);
  await new Promise((resolve) => setTimeout(resolve));
  const sheet = navigator.top.value!;
  return { navigator, installer, sheet, isOffered: sheet.name === 'KoBottomComfirmDialog' };
}

test.each([
  ['any other version, an older one too', {}, false, true],
  ['not the same version', { version: '1.0.0' }, false, false],
  ['not one that is to be kept quiet', { showTip: '否' }, false, false],
  ['not while one is being fetched', {}, true, false],
])('offered: %s', async (_, data, isDownloading, expected) => {
  expect((await start(data, isDownloading)).isOffered).toBe(expected);
});

test('an offer waits while a training covers the main page', async () => {
  const mayAsk = signal(false);
  const { isOffered, navigator } = await start({ mandatoryUpgrade: '是' }, false, 'upgrade', mayAsk);
  expect(isOffered).toBe(false);
  mayAsk.value = true;
  await vi.waitFor(() => expect(navigator.top.value!.name).toBe('KoBottomComfirmDialog'));
});

test('an update is fetched for whoever wants it', async () => {
  const { sheet, installer } = await start();
  sheet.close(true as never);
  await vi.waitFor(() => expect(installer.installOrDownload).toHaveBeenCalledWith(newest.upgradePackage, '0.9.0'));
});

test('an update that is demanded stays on the screen whatever is answered', async () => {
  const { sheet, installer } = await start({ mandatoryUpgrade: '是' });
  const { accept, refuses } = sheet.arguments as unknown as { accept(answer: boolean): boolean; refuses: string[] };
  expect(refuses).toEqual(['back', 'drag']);
  expect(accept(false)).toBe(false);
  expect(installer.installOrDownload).not.toHaveBeenCalled();
  expect(accept(true)).toBe(false);
  expect(installer.installOrDownload).toHaveBeenCalledOnce();
});

test.each([
  ['a version that is to be kept quiet', { showTip: '否', mandatoryUpgrade: '是' }, false, true, []],
  ['that there is none', { version: '1.0.0' }, false, false, [['已经是最新版本!']]],
  ['that one is being fetched', {}, true, false, [['正在下载…']]],
])('whoever asks is shown %s', async (_, data, isDownloading, isOffered, toasts) => {
  vi.mocked(showToast).mockClear();
  const offer = await start(data, isDownloading, 'check');
  expect(offer.isOffered).toBe(isOffered);
  if (isOffered) expect(offer.sheet.arguments).toMatchObject({ refuses: [] });
  expect(vi.mocked(showToast).mock.calls).toEqual(toasts);
});
