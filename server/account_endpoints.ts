import { openToAll, Refusal, type Ask, type Endpoints } from './endpoints.ts';

/** There are no text messages here: a number's code is always its last six digits. */
const codeOf = (phone: string) => phone.slice(-6);

function checkCode({ phone = '', code }: Record<string, string>) {
  if (code !== codeOf(phone)) throw new Refusal('验证码错误');
}

function signInByCode({ members, query }: Ask) {
  checkCode(query);
  return members.signIn(members.get(query.phone!));
}

function signInByPassword({ members, query }: Ask) {
  const member = members.get(query.phone!);
  if (member.password === null || member.password !== query.password) throw new Refusal('手机号或密码错误');
  return members.signIn(member);
}

/** Binds an identity from elsewhere. An account that had it loses it. */
function bindIdentity({ member, members, query }: Ask, field: 'openIdWX' | 'openIdApple') {
  const owner = members.find(({ user }) => user[field] === query.code);
  if (owner) owner.user[field] = null;
  member.user[field] = query.code!;
  return members.signIn(member);
}

export const accountEndpoints: Endpoints = {
  'GET app/user/code': openToAll(({ query, tell }) => {
    tell(`SMS to ${query.phone}: ${codeOf(query.phone!)}`);
    return null;
  }),
  'GET app/user/codeLogin': openToAll(signInByCode),
  'GET app/user/login': openToAll(signInByPassword),
  /** Also for a token that has ended */
  'GET app/user/refreshToken': openToAll(
    ({ members, query }) => members.signIn(members.get(query.token!.replace(/\.\d+$/, ''))).token,
  ),
  'POST app/user/register': openToAll(({ members, body }) => {
    checkCode(body);
    if (members.has(body.phone)) throw new Refusal('该手机号已注册');
    const member = members.create(body.phone, { password: body.password });
    member.user.userName = body.userName;
    return null;
  }),
  'POST app/user/reset': openToAll(({ members, body }) => {
    checkCode(body);
    members.get(body.phone).password = body.password;
    return null;
  }),
  'GET app/user/hasPassword': ({ member }) => member.password !== null,
  'GET app/user/queryUserByPhone': ({ member, members, query }) => {
    checkCode(query);
    return members.find((other) => other !== member && other.key === query.phone)?.user;
  },
  'GET app/user/phoneBind': ({ member, members, query }) => {
    checkCode(query);
    members.move(member, query.phone!);
    return members.signIn(member);
  },
  'GET app/user/codeBind': openToAll(signInByCode),
  'GET app/user/pwdBind': openToAll(signInByPassword),
  /** An identity that nobody has bound makes a new account without a phone number. */
  'GET auth/wxLogin': openToAll(({ members, query }) => {
    const known = members.find(({ user }) => user.openIdWX === query.code);
    const member = known ?? members.create(`wx-${query.code}`);
    member.user.openIdWX = query.code!;
    return members.signIn(member);
  }),
  'GET auth/queryUserByWX': ({ member, members, query }) =>
    members.find((other) => other !== member && other.user.openIdWX === query.code)?.user,
  'GET auth/wxBind': (ask) => bindIdentity(ask, 'openIdWX'),
  'GET auth/appleBind': (ask) => bindIdentity(ask, 'openIdApple'),
  'GET auth/wxUnBind': ({ member, members }) => {
    member.user.openIdWX = null;
    return members.signIn(member);
  },
  'GET app/user/logout': ({ member, members }) => {
    members.create(member.key); // In place of the old one.
    return null;
  },
};
