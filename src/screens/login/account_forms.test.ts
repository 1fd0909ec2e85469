import { beforeEach, expect, test, vi } from 'vitest';
import { noUser, type LoginResponse } from '../../backend/login_response';
import type { Reply } from '../../backend/reply';
import { locale } from '../../l10n/translate';
import { FakeClock } from '../../platform/fake/clock';
import { FakeHistory } from '../../platform/fake/history';
import { Navigator, type Route, type RouteName } from '../../platform/navigator';
import { showToast } from '../../ui/toast';
import { AuthConflictComfirmController } from './auth_conflict_comfirm_controller';
import { CodeBindController } from './code_bind_controller';
import { PhoneBindController } from './phone_bind_controller';
import type { PhoneProof } from './phone_proof';
import { PwdBindController } from './pwd_bind_controller';
import { RegisterController } from './register_controller';
import { ResetPasswordController } from './reset_password_controller';

vi.mock('../../ui/toast', () => ({ showToast: vi.fn() }));

const phone = '13800138000';
const lan: LoginResponse = { ...noUser, userId: 7, token: 'abc', phone };
const refusal = { ok: false, why: 'refused', message: '验证码错误', code: 1 } as const;

/** Every request, toast and change of the page, in the order in which they came */
let events: unknown[];
/** What the backend answers where it isn't a user with the name Lan */
let answers: Record<string, Reply<LoginResponse | null>>;
const net = new Proxy({} as any, {
  get: (_, name: string) => async (request: unknown) => {
    events.push([name, request]);
    return answers[name] ?? { ok: true, data: lan };
  },
});
const user = { updateUserData: async (record: LoginResponse | null) => void events.push(['stored', record?.userId]) };
const clock = new FakeClock();
let navigator: Navigator;
const openPages = () => navigator.stack.value.map(({ name }) => name);

beforeEach(() => {
  locale.value = 'zh-CN';
  events = [];
  answers = {};
  vi.mocked(showToast).mockImplementation((text, gravity) => void events.push(gravity ? [text, gravity] : text));
  navigator = new Navigator(new FakeHistory());
  void navigator.push('/account');
});

function open<N extends RouteName>(name: N, args: Route<N>['arguments']) {
  void navigator.push(name, ...([args] as never));
  return navigator.top.value as Route<N>;
}

const rowsOf = (form: { proof?: PhoneProof }): Record<string, any> => ({ ...form, ...form.proof });

function fill(form: object, texts: Record<string, string>) {
  for (const [name, text] of Object.entries(texts)) rowsOf(form)[name].text.value = text;
}

const shownRules = (form: object) =>
  Object.entries(rowsOf(form)).flatMap(([name, field]) => (field?.isValid?.value === false ? [name] : []));

const registration = { userName: 'Lan', phone, code: '138000', password: 'kestune_1', repeated: 'kestune_1' };

test.each([
  [{ userName: '' }, '请输入正确的名称'],
  [{ phone: '12800138000' }, '请输入正确的手机号'],
  [{ code: '13800' }, '请输入正确的验证码'],
  [{ password: 'kestune-1' }, '请输入正确的密码'],
  [{ repeated: 'kestune' }, '请重复输入密码'],
])('a registration with %o is not sent', async (changes, complaint) => {
  const form = new RegisterController(net, user, navigator, clock);
  expect(shownRules(form)).toEqual([]);
  fill(form, { ...registration, ...changes });
  await form.register();
  expect(events).toEqual([complaint]);
  expect(shownRules(form)).toContain(Object.keys(changes)[0]);
});

test.each([
  ['lets the person in', {}, [['stored', 7]], '/main-page'],
  ['leads to the login when that is refused', { login: refusal }, [], '/login'],
])('a registration %s', async (_name, given, stored, page) => {
  answers = given;
  const form = new RegisterController(net, user, navigator, clock);
  fill(form, registration);
  await form.register();
  form.changeReadOK();
  await form.register();
  const { repeated: _, ...request } = registration;
  expect(events).toEqual(['请勾选同意', ['register', request], ['login', phone], ...stored]);
  expect(openPages()).toEqual([page]);
});

test('a password is reset for the number that the page was opened with', async () => {
  const form = new ResetPasswordController(net, open('/resetPassword', { phone }), clock);
  expect(shownRules(form)).toEqual(['password', 'repeated', 'code']);
  fill(form, { code: '138000', password: 'kestune_1', repeated: 'kestune_2' });
  await form.resetPassword();
  fill(form, { password: 'kestune_2' }); // Makes the repetition right too.
  expect(shownRules(form)).toEqual([]);
  await form.resetPassword();
  expect(events).toEqual([
    '请重复输入密码',
    ['resetPassword', { userName: '', phone, password: 'kestune_2', code: '138000' }],
  ]);
  expect(openPages()).toEqual(['/account']);

  events = [];
  const formWithoutPhone = new ResetPasswordController(net, open('/resetPassword', { phone: '' }), clock);
  await formWithoutPhone.sendCode();
  await formWithoutPhone.resetPassword();
  expect(events).toEqual(['手机号未填写', '请输入正确的手机号']);
});

test.each([
  ['auth', ['绑定成功'], ['/account']],
  ['login', [], ['/main-page']],
] as const)('a free number is bound and stored at once (%s)', async (type, texts, pages) => {
  answers = { queryUserByPhone: { ok: true, data: null } };
  const form = new PhoneBindController(net, user, navigator, open('/phone_bind', { type }), clock);
  await form.proof.sendCode();
  fill(form, { phone, code: '13800' });
  await form.bind();
  fill(form, { code: '138000' });
  await Promise.all([form.bind(), form.bind()]);
  expect(events).toEqual([
    '请输入正确的手机号',
    ['queryUserByPhone', phone],
    ['phoneBind', phone],
    ['stored', 7],
    ...texts,
  ]);
  expect(openPages()).toEqual(pages);
});

test.each([
  ['taken', {}, [], ['/account', '/phone_bind', '/auth_conflict']],
  ['refused', { queryUserByPhone: refusal }, ['验证码错误'], ['/account', '/phone_bind']],
  [
    'refused at last',
    { queryUserByPhone: { ok: true, data: null }, phoneBind: refusal },
    [
      ['phoneBind', phone],
      ['验证码错误', 'center'],
    ],
    ['/account', '/phone_bind'],
  ],
] as const)('a number that is %s is not bound', async (_, given, further, pages) => {
  answers = given;
  const form = new PhoneBindController(net, user, navigator, open('/phone_bind', { type: 'auth' }), clock);
  fill(form, { phone, code: '138000' });
  await form.bind();
  expect(events).toEqual([['queryUserByPhone', phone], ...further]);
  expect(openPages()).toEqual(pages);
});

test('the two other bindings hand on "extra", and store whom they sign in', async () => {
  const openPwdBind = () => new PwdBindController(net, user, navigator, open('/pwd_bind', { extra: 'opaque' }));
  const byPassword = openPwdBind();
  fill(byPassword, { phone, password: 'kestune' });
  await byPassword.bind();
  expect(events).toEqual([
    ['pwdBind', { phone, password: 'kestune', extra: 'opaque' }],
    ['stored', 7],
  ]);
  expect(openPages()).toEqual(['/main-page']);

  openPwdBind().toOtherBind();
  events = [];
  answers = { codeBind: refusal };
  const route = navigator.top.value as Route<'/code_bind'>;
  const byCode = new CodeBindController(net, user, navigator, route, clock);
  fill(byCode, { phone, code: '138000' });
  await byCode.bind();
  expect(events).toEqual([['codeBind', { phone, code: '138000', extra: 'opaque' }], '验证码错误']);
  expect(openPages()).toEqual(['/main-page', '/code_bind']);
});

test.each([
  ['weixin', 'auth', ['wxBind', '42'], ['/account']],
  ['apple', 'auth', ['appleBind', '42'], ['/account']],
  ['phone', 'login', ['phoneBind', phone], ['/main-page']],
] as const)('a taken %s identity is bound once, however often one taps', async (platform, type, request, pages) => {
  const conflict = { platform, type, code: '42', otherUserData: lan };
  open('/auth_conflict', conflict);
  open('/auth_conflict_comfirm', conflict);
  const comfirm = new AuthConflictComfirmController(net, user, navigator, conflict);
  await Promise.all([comfirm.auth(), comfirm.auth()]);
  expect(events).toEqual([request, '绑定成功', ['stored', 7]]);
  expect(openPages()).toEqual(pages);
});
