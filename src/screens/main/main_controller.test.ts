import { computed, signal } from '@preact/signals';
import { expect, test, vi } from 'vitest';
import { FakeClock } from '../../platform/fake/clock';
import { FakeHistory } from '../../platform/fake/history';
import { Navigator } from '../../platform/navigator';
import type { Destination } from '../shared/login_question';
import { MainController } from './main_controller';

interface Person {
  isGuest?: boolean;
  isFirst?: boolean;
  destination?: Destination;
}

function open({ isGuest = false, isFirst = false, destination }: Person) {
  const login = { ask: vi.fn(async () => {}), takeDestination: () => destination };
  const voice = { syncAfterAuthChange: vi.fn(), deactivate: vi.fn() };
  const clock = new FakeClock();
  const navigator = new Navigator(new FakeHistory());
  void navigator.push('/main-page');
  const app = { isFirst: signal(isFirst), saveIsFirst: () => (app.isFirst.value = false) };
  const main = new MainController({
    user: { userId: 7, isGuest, isGuestOrUnavailable: isGuest },
    track: { setUserId: vi.fn() },
    login,
    app,
    navigator,
    connectivity: { isOnline: signal(true) },
    clock,
    isInFront: computed(() => navigator.top.value?.name === '/main-page'),
    loadVoice: async () => voice,
  });
  void main.onInit();
  return { main, login, voice, clock, app, pages: () => navigator.stack.value.map(({ name }) => name), navigator };
}

test('a guest starts in the classroom and is asked to log in for tabs that need an account', async () => {
  const { main, login } = open({ isGuest: true });
  expect(main.currentIndex.value).toBe(1);
  await main.select(3);
  expect(main.currentIndex.value).toBe(3);

  expect(login.ask).not.toHaveBeenCalled();

  await main.select(4);
  expect(main.currentIndex.value).toBe(3);
  expect(login.ask).toHaveBeenCalledExactlyOnceWith({ tab: 4 });
});

test('a member opens every tab', async () => {
  const { main } = open({});
  for (const index of [4, 2, 0]) await main.select(index);
  expect(main.currentIndex.value).toBe(0);
});

test('who is new on this phone is asked once who they are, before anything else', async () => {
  const { main, app, clock, navigator, pages } = open({ isFirst: true });
  await clock.advance(60);
  expect([pages(), app.isFirst.value, main.hasWelcomed.value]).toEqual([
    ['/main-page', '/person_infomation_change'],
    false,
    false,
  ]);
  navigator.back();
  await clock.advance(0);
  expect([pages(), main.hasWelcomed.value]).toEqual([['/main-page'], true]);
});

test('who logs in to see a course gets there, newcomers after they have said who they are', async () => {
  const openCourse = vi.fn();
  const { main, clock, navigator } = open({ isFirst: true, destination: { open: openCourse } });
  expect(main.currentIndex.value).toBe(1);
  await clock.advance(60);
  void navigator.replace(navigator.top.value!, '/sport_report');
  await clock.advance(0);
  expect(openCourse).not.toHaveBeenCalled();
  navigator.back();
  await clock.advance(0);
  expect([openCourse.mock.calls.length, main.hasWelcomed.value]).toEqual([1, true]);

  expect(open({ destination: { tab: 2 } }).main.currentIndex.value).toBe(2);
});

test.each([
  ['guests', { isGuest: true, isFirst: true }],
  ['people who were asked before', {}],
])('%s are not asked who they are', async (_, person) => {
  const { clock, pages, main } = open(person);
  await clock.advance(60);
  expect([pages(), main.hasWelcomed.value]).toEqual([['/main-page'], true]);
});

test('who signs out at once is not asked on the login page', async () => {
  const { main, clock, app, pages } = open({ isFirst: true });
  main.onClose();
  await clock.advance(60);
  expect([pages(), app.isFirst.value, clock.pending]).toEqual([['/main-page'], true, 0]);
});

test("the coach's AI forgets the person before, and ends with the page", async () => {
  const { main, voice } = open({});
  await main.onReady();
  expect(voice.syncAfterAuthChange).toHaveBeenCalledOnce();
  main.onClose();
  expect(voice.deactivate).toHaveBeenCalledOnce();
});
