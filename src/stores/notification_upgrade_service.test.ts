import { signal } from '@preact/signals';
import { expect, test } from 'vitest';
import { locale } from '../l10n/translate';
import type { AppInstaller } from '../platform/app_installer';
import { FakeClock } from '../platform/fake/clock';
import { FakeHistory } from '../platform/fake/history';
import { MemoryFiles } from '../platform/fake/memory_files';
import { FakeNotifications } from '../platform/fake/notifications';
import { hashedWrite } from '../platform/hashed_write';
import { Navigator } from '../platform/navigator';
import { remainingText, speedText } from './download_progress';
import { isLocalPackageReady } from './local_package';
import { NotificationUpgradeService } from './notification_upgrade_service';

const address = 'https://example.com/update.apk';
const own = { name: 'app', certificate: 'ours' };

function setUp({ announced = 7, certificate = 'ours' } = {}) {
  locale.value = 'en';
  const files = new MemoryFiles();
  const clock = new FakeClock();
  const notifications = new FakeNotifications(false);
  const navigator = new Navigator(new FakeHistory());
  void navigator.push('/main-page');
  const opened: string[] = [];
  const installer: AppInstaller = {
    ownIdentity: async () => own,
    identityOf: async () => ({ ...own, certificate }),
    open: async (path) => void opened.push(path),
  };
  const isEnabled = signal(false);
  const upgrade = new NotificationUpgradeService({
    app: { enableNotification: isEnabled, saveEnableNotification: (on) => (isEnabled.value = on) },
    notifications,
    files,
    write: hashedWrite((path, content) => files.write(path, content)),
    fetch: async () => new Response('package', { headers: { 'content-length': String(announced) } }),
    clock,
    navigator,
    installer,
  });
  return { upgrade, files, clock, notifications, navigator, opened, isEnabled };
}

test('a package is fetched, noted beside itself, installed, and the badge goes away again', async () => {
  const { upgrade, files, clock, notifications, opened, isEnabled } = setUp();
  const done = upgrade.installOrDownload(address, '2.0');
  await clock.advance(0);
  expect([upgrade.hudPhase.value, opened, isEnabled.value]).toEqual(['installing', ['Download/update.apk'], true]);
  expect(await files.content.get('Download/update.apk.meta')!.text()).toBe(`url=${address}\nsize=7\n`);
  expect([notifications.asked, notifications.shown.get(999)?.channel.id]).toEqual([1, 'download_complete']);
  await clock.advance(2000);
  await done;
  expect([upgrade.hudPhase.value, upgrade.isDownloading]).toEqual(['idle', false]);
});

test('a package that is cut short is not kept, one signed by others is not opened', async () => {
  const short = setUp({ announced: 900 });
  void short.upgrade.installOrDownload(address, '2.0');
  await short.clock.advance(0);
  expect([short.upgrade.hudPhase.value, short.opened, short.files.content.size]).toEqual(['failed', [], 0]);

  const foreign = setUp({ certificate: 'theirs' });
  void foreign.upgrade.installOrDownload(address, '2.0');
  await foreign.clock.advance(0);
  expect(foreign.opened).toEqual([]);
});

const megabytes = (count: number, more = 0) => new Uint8Array(count * 1_048_576 + more);

test.each([
  ['shorter than a package can be', megabytes(1, -1), `url=${address}\nsize=1048575\n`, 0, false],
  ['from that address and whole', megabytes(1), `url=${address}\nsize=1048576\n`, 0, true],
  ['from another address', megabytes(1), 'url=https://example.com/old.apk\nsize=1048576\n', 0, false],
  ['as long as the server says', megabytes(1), `url=${address}\n`, 1_048_576, true],
  ['of another length than the server says', megabytes(11), undefined, 5, false],
  ['unknown, 10 MiB', megabytes(10), undefined, 0, false],
  ['unknown, longer', megabytes(10, 1), undefined, 0, true],
])('a package on the phone: %s', async (_, content, meta, announced, expected) => {
  const files = new MemoryFiles();
  await files.write('update.apk', new Blob([content]));
  if (meta) await files.write('update.apk.meta', new Blob([meta]));
  const fetch = async () => new Response(null, { headers: { 'content-length': String(announced) } });
  expect(await isLocalPackageReady({ files, fetch }, 'update.apk', address)).toBe(expected);
});

test('speed and time left', () => {
  locale.value = 'zh-CN';
  expect([500, 1024, 1_048_576].map((bytes) => speedText(bytes, 1000))).toEqual(['500 B/s', '1.0 KB/s', '1.0 MB/s']);
  expect([45, 61, 3599, 3600].map((seconds) => remainingText(10, 10 * (seconds + 1), 1000))).toEqual([
    '剩余45秒',
    '剩余2分钟',
    '剩余60分钟',
    '剩余1小时',
  ]);
  expect([speedText(5, 999), remainingText(5, 0, 5000)]).toEqual(['0 B/s', '计算中...']);
});
