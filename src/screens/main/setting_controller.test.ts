import { signal } from '@preact/signals';
import { expect, test, vi } from 'vitest';
import { Caches } from '../../platform/caches';
import { FakeHistory } from '../../platform/fake/history';
import { FakeNotifications } from '../../platform/fake/notifications';
import { Navigator } from '../../platform/navigator';
import type { NotificationAnswer } from '../../platform/notifications';
import { settings } from '../../platform/settings';
import { showToast } from '../../ui/toast';
import { SettingController } from './setting_controller';

vi.mock('../../ui/toast');

function start({ answer = 'allowed' as NotificationAnswer } = {}) {
  const enableNotification = signal(false);
  const caches = new Caches();
  const navigator = new Navigator(new FakeHistory());
  void navigator.push('/setting_menu');
  const needs = {
    user: { logout: vi.fn(async () => {}) },
    app: { enableNotification, saveEnableNotification: (isOn: boolean) => void (enableNotification.value = isOn) },
    notification: { cancelAll: vi.fn() },
    notifications: new FakeNotifications(false, answer),
    caches,
    navigator,
    dial: vi.fn(),
  };
  /** Runs a step that asks something, and closes the question with this result. */
  const answered = async (step: () => Promise<void>, result?: boolean | number) => {
    const end = step();
    navigator.top.value!.close(result as never);
    await end;
  };
  return { ...needs, setting: new SettingController(needs), answered };
}

test.each([
  ['allowed', true],
  ['dismissed', false],
  ['denied', false],
] as const)('where notifications are %s, the switch tells the truth', async (answer, isOn) => {
  const { setting, notification } = start({ answer });
  await setting.switchNotifications(true);
  expect(setting.areNotificationsOn.value).toBe(isOn);
  await setting.switchNotifications(false);
  expect([setting.areNotificationsOn.value, notification.cancelAll.mock.calls.length]).toEqual([false, 1]);
});

test('clearing really clears, and says so only then', async () => {
  const { setting, caches } = start();
  const clear = vi.fn(async () => {});
  caches.add('pictures', { clear });
  await setting.clearCache();
  expect(clear).toHaveBeenCalledOnce();
  expect(showToast).toHaveBeenLastCalledWith('清除成功', 'center');

  clear.mockRejectedValue(new Error('The disk is busy'));
  await setting.clearCache();
  expect(showToast).toHaveBeenLastCalledWith('部分缓存未能清除，请重试', 'center');
});

test('nobody is called or logged out before they have said so', async () => {
  const { setting, user, dial, answered } = start();
  await answered(setting.contactService); // A tap beside the sheet
  await answered(setting.logOut, false);
  expect([dial.mock.calls, user.logout.mock.calls]).toEqual([[], []]);

  await answered(setting.contactService, 0);
  await answered(setting.logOut, true);
  expect([dial.mock.calls, user.logout.mock.calls]).toEqual([[[settings.customerServicePhone]], [[]]]);
});
