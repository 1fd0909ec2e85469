import { translate } from '../../l10n/translate';
import type { Navigator } from '../../platform/navigator';
import type { UserStore } from '../../stores/user_store';

/** Guests may look around. Whatever needs an account asks them to log in first. */
export class LoginQuestion {
  constructor(
    private readonly user: Pick<UserStore, 'isGuestOrUnavailable' | 'logout'>,
    private readonly navigator: Navigator,
  ) {}

  /** Does it at once for members, and never for guests: those who want to log in leave for the login page. */
  requireLoginThen = async (action: () => unknown) => {
    await (this.user.isGuestOrUnavailable ? this.ask() : action());
  };

  ask = async () => {
    const wantsLogin = await this.navigator.push('KoComfirmDialog', {
      title: translate('loginRequiredTitle'),
      content: translate('loginRequiredContent'),
    });
    if (wantsLogin) await this.user.logout();
  };
}
