import { signal } from '@preact/signals';
import { beforeEach, expect, test, vi } from 'vitest';
import { noUser, type LoginResponse } from '../../backend/login_response';
import type { Reply } from '../../backend/reply';
import { locale } from '../../l10n/translate';
import { FakeHistory } from '../../platform/fake/history';
import { FakeWeChat } from '../../platform/fake/wechat';
import { Navigator, type Route } from '../../platform/navigator';
import { WXManager } from '../../platform/wechat';
import { showToast } from '../../ui/toast';
import { AccountController } from './account_controller';

vi.mock('../../ui/toast', () => ({ showToast: vi.fn() }));

const phone = '13800138000';
const lan: LoginResponse = { ...noUser, userId: 7, token: 'abc', phone };
const refusal = { ok: false, why: 'refused', message: '授权已失效', code: 1 } as const;

/** Every request, toast and change of the session, in the order in which they came */
let events: unknown[];

beforeEach(() => {
  locale.value = 'zh-CN';
  events = [];
  vi.mocked(showToast).mockImplementation((text) => void events.push(text));
});

async function open(answers: Record<string, Reply<unknown>> = {}, openIdWX: string | null = null) {
  const net = new Proxy({} as any, {
    get: (_, name: string) => async (request: unknown) => {
      events.push(request === undefined ? name : [name, request]);
      return answers[name] ?? { ok: true, data: null };
    },
  });
  const userData = signal({ ...lan, openIdWX });
  const store = (changes: Partial<LoginResponse>) => void (userData.value = { ...userData.value, ...changes });
  const logout = async () => void events.push('signed out');
  const user = { userData, updateUserData: store, changeUserData: store, logout } as any;
  const weChat = new FakeWeChat();
  const navigator = new Navigator(new FakeHistory());
  void navigator.push('/account');
  const account = new AccountController(net, user, new WXManager(weChat), navigator, (userId) =>
    events.push(`trainings of ${userId}`),
  );
  await account.onInit();
  events = [];
  const authorise = async (code = '42') => {
    weChat.answer({ errCode: 0, state: weChat.state, code });
    await new Promise((resolve) => setTimeout(resolve));
  };
  const top = () => navigator.top.value as Route;
  return { account, navigator, weChat, authorise, top };
}

test('one authorisation binds a free WeChat identity once, however often the switch is tapped', async () => {
  const { account, authorise } = await open({ wxBind: { ok: true, data: { ...lan, openIdWX: 'o-1' } } });
  void account.switchWX(true);
  void account.switchWX(true);
  expect(account.isWXBound.value).toBe(false);
  await authorise();
  await authorise('43');
  expect(events).toEqual([['queryUserByWX', '42'], ['wxBind', '42'], '绑定成功']);
  expect(account.isWXBound.value).toBe(true);
});

test('an identity that belongs to another account is not bound here', async () => {
  const other = { ...lan, userId: 8 };
  const { account, authorise, top } = await open({ queryUserByWX: { ok: true, data: other } });
  void account.wxbind();
  await authorise();
  expect(events).toEqual([['queryUserByWX', '42']]);
  expect([top().name, top().arguments]).toEqual([
    '/auth_conflict',
    { platform: 'weixin', code: '42', otherUserData: other, type: 'auth' },
  ]);
});

test.each([
  ['declined', { errCode: -2 }, ['取消授权']],
  ['without a code', { errCode: 0 }, []],
  ['refused by the backend', { errCode: 0, code: '42' }, [['queryUserByWX', '42'], '授权已失效']],
])('an authorisation that is %s binds nothing', async (_, response, expected) => {
  const { account, weChat } = await open({ queryUserByWX: refusal });
  void account.wxbind();
  weChat.answer({ state: weChat.state, ...response });
  await new Promise((resolve) => setTimeout(resolve));
  expect(events).toEqual(expected);
});

test('an authorisation for a page that has closed is dropped', async () => {
  const { account, authorise } = await open();
  void account.wxbind();
  account.onClose();
  await authorise();
  expect(events).toEqual([]);
});

test.each([
  ['done', {}, ['wxUnBind', '解绑成功'], false],
  ['refused', { wxUnBind: refusal }, ['wxUnBind'], true],
])('unbinding that is %s', async (_, answers, expected, isBound) => {
  const { account } = await open(answers, 'o-1');
  await Promise.all([account.switchWX(false), account.switchWX(false)]);
  expect(events).toEqual(expected);
  expect(account.isWXBound.value).toBe(isBound);
});

test.each([
  ['deleted', { isConfirmed: true, isTicked: true }, {}, ['logout', 'trainings of 7', 'signed out', '注销成功']],
  ['kept when the backend refuses', { isConfirmed: true, isTicked: true }, { logout: refusal }, ['logout']],
  ['kept when the box is not ticked', { isConfirmed: true, isTicked: false }, {}, ['请阅读并勾选']],
  ['kept after "cancel"', { isConfirmed: false, isTicked: true }, {}, []],
])('the account is %s', async (_, answer, answers, expected) => {
  const { account, top } = await open(answers);
  const asked = account.deleteUser();
  (top() as Route<'KoToggleComfirmDialog'>).close(answer);
  await asked;
  expect(events).toEqual(expected);
});

test('a password that was set meanwhile shows when its page closes', async () => {
  const answers: Record<string, Reply<unknown>> = { hasPassword: refusal };
  const { account, top } = await open(answers);
  const reset = account.resetPassword();
  expect([top().name, top().arguments, account.passwordSet.value]).toEqual(['/resetPassword', { phone }, undefined]);
  answers.hasPassword = { ok: true, data: true };
  top().close();
  await reset;
  expect(account.passwordSet.value).toBe(true);
});
