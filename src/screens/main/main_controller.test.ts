import { signal } from '@preact/signals';
import { expect, test, vi } from 'vitest';
import { FakeHistory } from '../../platform/fake/history';
import { Navigator, type Route } from '../../platform/navigator';
import { MainController } from './main_controller';

function open({ isGuest }: { isGuest: boolean }) {
  const navigator = new Navigator(new FakeHistory(), { KoComfirmDialog: { kind: 'dialog' } });
  void navigator.push('/main-page');
  const user = { userId: 7, isGuest, logout: vi.fn(async () => {}) };
  const main = new MainController(user, { setUserId: vi.fn() }, navigator, { isOnline: signal(true) });
  main.onInit();
  return { main, user, navigator };
}

test('a guest starts in the classroom and is asked to log in for tabs that need an account', async () => {
  const { main, user, navigator } = open({ isGuest: true });
  expect(main.currentIndex.value).toBe(1);
  await main.select(3);
  expect(main.currentIndex.value).toBe(3);

  const refused = main.select(4);
  (navigator.top.value as Route<'KoComfirmDialog'>).close(false);
  await refused;
  expect([main.currentIndex.value, user.logout.mock.calls.length]).toEqual([3, 0]);

  const accepted = main.select(0);
  (navigator.top.value as Route<'KoComfirmDialog'>).close(true);
  await accepted;
  expect(user.logout).toHaveBeenCalledOnce();
});

test('a member opens every tab', async () => {
  const { main } = open({ isGuest: false });
  for (const index of [4, 2, 0]) await main.select(index);
  expect(main.currentIndex.value).toBe(0);
});
