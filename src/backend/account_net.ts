import * as z from 'zod/mini';
import { loginResponse } from './login_response';
import { shortLimit, type RestClient } from './rest_client';
import type { Query } from './signed_fetch';

/** Who is signed in from now on. A success that names nobody counts as unreadable, or nobody would be signed in. */
const signedIn = loginResponse.check(z.refine(({ userId }) => userId !== null));
const otherUser = z.nullable(loginResponse);

/** For registration and, with an empty name, for a new password. `code` comes by SMS. */
interface RegisterRequest {
  userName: string;
  phone: string;
  password: string;
  code: string;
}

/** Ways in, and what proves an account. Phone numbers are proven by an SMS code or the password. */
export class AccountNet {
  constructor(private readonly client: RestClient) {}

  sendCode = (phone: string) => this.#get('app/user/code', z.unknown(), { phone });
  codeLogin = (phone: string, code: string) => this.#get('app/user/codeLogin', signedIn, { phone, code });
  login = (phone: string, password: string) => this.#get('app/user/login', signedIn, { phone, password });

  register = (request: RegisterRequest) => this.client.post('app/user/register', z.unknown(), request, shortLimit());
  resetPassword = (request: RegisterRequest) => this.client.post('app/user/reset', z.unknown(), request, shortLimit());
  hasPassword = () => this.#get('app/user/hasPassword', z.nullable(z.boolean()));

  /** The account that has the number already, or null */
  queryUserByPhone = (phone: string, code: string) =>
    this.#get('app/user/queryUserByPhone', otherUser, { phone, code });
  phoneBind = (phone: string, code: string) => this.#get('app/user/phoneBind', signedIn, { phone, code });
  codeBind = (request: { phone: string; code: string; extra: string }) =>
    this.#get('app/user/codeBind', signedIn, request);
  pwdBind = (request: { phone: string; password: string; extra: string }) =>
    this.#get('app/user/pwdBind', signedIn, request);

  /** `code` is WeChat's authorisation code. */
  wxLogin = (code: string) => this.#get('auth/wxLogin', signedIn, { code });
  wxBind = (code: string) => this.#get('auth/wxBind', signedIn, { code });
  wxUnBind = () => this.#get('auth/wxUnBind', z.unknown());
  /** The account that has the WeChat identity already, or null */
  queryUserByWX = (code: string) => this.#get('auth/queryUserByWX', otherUser, { code });
  appleBind = (code: string) => this.#get('auth/appleBind', signedIn, { code });

  /** Deletes the account. */
  logout = () => this.#get('app/user/logout', z.unknown());

  #get<T>(path: string, schema: z.ZodMiniType<T>, query?: Query) {
    return this.client.get(path, schema, query, shortLimit());
  }
}
