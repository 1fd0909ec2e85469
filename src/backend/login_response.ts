import * as z from 'zod/mini';
import { textOrNull as text } from './lenient_fields';
import { orNull } from './or_null';

/** The signed-in user, as the phone keeps it. Numbers are texts, but for the id, whichever way the backend sends them. */
export const loginResponse = z.object({
  age: text,
  avatar: text,
  /** kg */
  goalBodyWeight: text,
  /** A day */
  goalStepCount: text,
  /** cm */
  height: text,
  isDel: text,
  lastLoginTime: text,
  /** Some replies carry it. It must not reach the phone's storage. */
  password: z.pipe(
    z.optional(z.unknown()),
    z.transform(() => null),
  ),
  /** Missing for an account made through WeChat until one is bound. */
  phone: text,
  productEightId: text,
  productSevenId: text,
  productSixId: text,
  productFivesId: text,
  productFourId: text,
  productOneId: text,
  productThreeId: text,
  productTwoId: text,
  pushSet: text,
  /** 男 or 女 */
  sex: text,
  token: text,
  userId: orNull(z.int()),
  userName: text,
  signature: text,
  userRegisterTime: text,
  extra: text,
  sportPref: text,
  sportTime: text,
  sportMinutes: text,
  openIdApple: text,
  openIdWX: text,
});
export type LoginResponse = z.infer<typeof loginResponse>;

/** Nobody is signed in: every field is null. */
export const noUser: Readonly<LoginResponse> = z.parse(loginResponse, {});
