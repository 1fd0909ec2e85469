import { translate } from '../../l10n/translate';
import type { Navigator } from '../../platform/navigator';
import type { UserStore } from '../../stores/user_store';

/** Where a guest was going */
export interface Destination {
  /** Of the main page; without one it's the classroom, where guests look around. */
  tab?: number;
  /** Opens a page above it. */
  open?: (() => unknown) | undefined;
}

/** Guests may look around. Whatever needs an account asks them to log in first. */
export class LoginQuestion {
  #destination?: Destination | undefined;

  constructor(
    private readonly user: Pick<UserStore, 'isGuestOrUnavailable' | 'logout'>,
    private readonly navigator: Navigator,
  ) {}

  /**
   * Does it at once for members, and never for guests: those who want to log in leave for the login page. Afterwards they
   * are in the classroom, and `open` brings them to what they had chosen there.
   */
  requireLoginThen = async (action: () => unknown, open?: () => unknown) => {
    await (this.user.isGuestOrUnavailable ? this.ask({ open }) : action());
  };

  ask = async (destination: Destination = {}) => {
    const wantsLogin = await this.navigator.push('KoComfirmDialog', {
      title: translate('loginRequiredTitle'),
      content: translate('loginRequiredContent'),
    });
    if (!wantsLogin) return;
    this.#destination = destination;
    await this.user.logout();
  };

  /** For the main page, when it opens: only the first login after the question leads there. */
  takeDestination() {
    const destination = this.#destination;
    this.#destination = undefined;
    return this.user.isGuestOrUnavailable ? undefined : destination;
  }
}
