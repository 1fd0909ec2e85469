import type { LoginResponse } from '../../backend/login_response';
import { translate } from '../../l10n/translate';

declare module '../../platform/navigator' {
  interface RouteMap {
    '/auth_conflict': { in: AuthConflict };
    '/auth_conflict_comfirm': { in: AuthConflict };
  }
}

/** An identity that someone wants to bind is another account's already. */
export interface AuthConflict {
  platform: 'weixin' | 'apple' | 'phone';
  /** From WeChat or Apple, or by SMS */
  code: string;
  otherUserData: LoginResponse | null;
  /** `login` while signing in, `auth` from the account page. */
  type: 'login' | 'auth';
}

const platformNames = { weixin: 'platformWeixin', apple: 'platformApple', phone: 'platformPhone' } as const;

export const platformName = ({ platform }: AuthConflict) => translate(platformNames[platform]);
