import { signal } from '@preact/signals';
import { expect, test, vi } from 'vitest';
import { FakeHistory } from '../../platform/fake/history';
import { Navigator } from '../../platform/navigator';
import { showToast } from '../../ui/toast';
import { Renewal } from './renewal';

vi.mock('../../ui/toast', () => ({ showToast: vi.fn() }));

const life = new AbortController().signal;
const demand = {
  mandatoryUpgrade: '是',
  showTip: '是',
  updateContent: '',
  upgradePackage: 'https://example.com/app.apk',
  version: '2.0.0',
};

function setUp(isOther: boolean | undefined, listed: Partial<typeof demand> = {}, isJustLoaded = false) {
  vi.mocked(showToast).mockClear();
  const navigator = new Navigator(new FakeHistory());
  void navigator.push('/main-page');
  const net = { upgrade: async () => ({ ok: true, data: { ...demand, ...listed } }) as const };
  let fail = () => {};
  const start = vi.fn(() => new Promise<void>((_, reject) => (fail = reject)));
  const renewal = new Renewal(net, navigator, { isJustLoaded, isOther: async () => isOther, start }, '1.0.0');
  return {
    renewal,
    start,
    fail: () => fail(),
    top: () => navigator.top.value!,
    isShown: () => navigator.top.value?.name,
  };
}

test.each([
  ['demanded and there', true, {}, 1],
  ['demanded, but there is none', false, {}, 0],
  ['demanded, but nobody can tell whether there is one', undefined, {}, 0],
  ['only offered', true, { mandatoryUpgrade: '否' }, 0],
  ['to be kept quiet', true, { showTip: '否' }, 0],
  ['running already', true, { version: '1.0.0' }, 0],
  ['demanded and there, but after a reload', true, {}, 0, true],
])('a newer version that is %s', async (_, isOther, listed, starts, isJustLoaded = false) => {
  const { renewal, start, isShown } = setUp(isOther, listed, isJustLoaded);
  void renewal.upgrade(life, signal(true));
  await new Promise((resolve) => setTimeout(resolve));
  expect([start.mock.calls.length, isShown()]).toEqual([starts, starts ? 'KoWaitDialog' : '/main-page']);
});

test('a demanded version waits for the end of a training, and keeps nobody out when it can’t be had', async () => {
  const { renewal, start, fail, top } = setUp(true);
  const mayAsk = signal(false);
  const isOver = renewal.upgrade(life, mayAsk);
  await new Promise((resolve) => setTimeout(resolve));
  expect(start).not.toHaveBeenCalled();
  mayAsk.value = true;
  await vi.waitFor(() => expect(start).toHaveBeenCalled());
  const wait = top().arguments as unknown as { life: AbortSignal };
  fail();
  await isOver;
  expect(wait.life.aborted).toBe(true);
});

test.each([
  [false, '已经是最新版本!'],
  [undefined, '网络连不上'],
])('whoever asks hears that there is nothing newer, or that nobody can tell', async (isOther, text) => {
  const { renewal } = setUp(isOther);
  await renewal.check(life);
  expect(vi.mocked(showToast).mock.calls).toEqual([[text]]);
});
