import { signal } from '@preact/signals';
import { expect, test, vi } from 'vitest';
import { FakeClock } from '../../platform/fake/clock';
import { FakeHistory } from '../../platform/fake/history';
import { Navigator, type Route } from '../../platform/navigator';
import { IndexController } from './index_controller';

function launch({ isFirstUse = false, userId = null as number | null, restore = async () => {} }) {
  const clock = new FakeClock();
  const navigator = new Navigator(new FakeHistory(), { PrivacyPolicyDialog: { kind: 'sheet' } });
  void navigator.push('/index');
  const app = { isFirstUse: signal(isFirstUse), saveIsFirstUse: vi.fn() };
  const route = navigator.top.value as Route<'/index'>;
  const index = new IndexController(app, { handleOldData: restore }, { init() {}, userId }, navigator, route, clock);
  void index.onReady();
  return { index, clock, navigator, app, top: () => navigator.top.value!.name };
}

test('the splash stays three seconds, then whoever is signed in sees the main page', async () => {
  const { clock, top } = launch({ userId: 7 });
  await clock.advance(2999);
  expect(top()).toBe('/index');
  await clock.advance(1);
  expect(top()).toBe('/main-page');
});

test('on the first launch the seconds count from the answer; only consent ends the asking', async () => {
  for (const answer of [true, false]) {
    const { clock, navigator, app, top } = launch({ isFirstUse: true });
    await clock.advance(60_000);
    (navigator.top.value as Route<'PrivacyPolicyDialog'>).close(answer);
    await clock.advance(2999);
    expect([top(), app.saveIsFirstUse.mock.calls.length]).toEqual(['/index', answer ? 1 : 0]);
    await clock.advance(1);
    expect(top()).toBe('/login');
  }
});

test('whoever opens the customer service meanwhile stays there, and finds the login below', async () => {
  const { clock, navigator } = launch({});
  void navigator.push('/html_show', { title: '', url: '' });
  await clock.advance(3000);
  expect(navigator.stack.value.map(({ name }) => name)).toEqual(['/login', '/html_show']);
});

test('an old login that cannot be read does not keep the app on its splash', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const { clock, top } = launch({ restore: () => Promise.reject(new Error('damaged')) });
  await clock.advance(3000);
  expect(top()).toBe('/login');
});
