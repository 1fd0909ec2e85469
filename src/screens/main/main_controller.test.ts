import { signal } from '@preact/signals';
import { expect, test, vi } from 'vitest';
import { MainController } from './main_controller';

function open({ isGuest }: { isGuest: boolean }) {
  const login = { ask: vi.fn(async () => {}) };
  const voice = { syncAfterAuthChange: vi.fn(), deactivate: vi.fn() };
  const main = new MainController(
    { userId: 7, isGuest },
    { setUserId: vi.fn() },
    login,
    { isOnline: signal(true) },
    async () => voice,
  );
  main.onInit();
  return { main, login, voice };
}

test('a guest starts in the classroom and is asked to log in for tabs that need an account', async () => {
  const { main, login } = open({ isGuest: true });
  expect(main.currentIndex.value).toBe(1);
  await main.select(3);
  expect(main.currentIndex.value).toBe(3);

  expect(login.ask).not.toHaveBeenCalled();

  await main.select(4);
  expect(main.currentIndex.value).toBe(3);
  expect(login.ask).toHaveBeenCalledOnce();
});

test('a member opens every tab', async () => {
  const { main } = open({ isGuest: false });
  for (const index of [4, 2, 0]) await main.select(index);
  expect(main.currentIndex.value).toBe(0);
});

test("the coach's AI forgets the person before, and ends with the page", async () => {
  const { main, voice } = open({ isGuest: false });
  await main.onReady();
  expect(voice.syncAfterAuthChange).toHaveBeenCalledOnce();
  main.onClose();
  expect(voice.deactivate).toHaveBeenCalledOnce();
});
