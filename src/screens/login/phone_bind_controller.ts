import type { AccountNet } from '../../backend/account_net';
import { translate } from '../../l10n/translate';
import type { Clock } from '../../platform/clock';
import type { Navigator, Route } from '../../platform/navigator';
import type { UserStore } from '../../stores/user_store';
import { showToast } from '../../ui/toast';
import { OneAtATime } from '../shared/one_at_a_time';
import { showFailure } from '../shared/show_failure';
import { PhoneProof } from './phone_proof';

declare module '../../platform/navigator' {
  interface RouteMap {
    /** `login` for a new account on its way into the app, `auth` for one that changes its number. */
    '/phone_bind': { in: { type: 'login' | 'auth' } };
  }
}

export class PhoneBindController {
  readonly proof: PhoneProof;
  readonly work = new OneAtATime();

  constructor(
    private readonly net: Pick<AccountNet, 'sendCode' | 'queryUserByPhone' | 'phoneBind'>,
    private readonly user: Pick<UserStore, 'updateUserData'>,
    private readonly navigator: Navigator,
    private readonly route: Pick<Route<'/phone_bind'>, 'arguments' | 'close' | 'isCovered'>,
    clock: Clock,
  ) {
    this.proof = new PhoneProof(net, clock);
  }

  onClose() {
    this.proof.onClose();
  }

  bind = () =>
    this.work.run(async () => {
      if (!this.proof.isValid.value) return;
      const { phone, code } = this.proof.texts;
      const owner = await this.net.queryUserByPhone(phone, code);
      if (this.route.isCovered.value) return; // Whoever left meanwhile binds nothing.
      if (!owner.ok) showFailure(owner);
      else if (!owner.data) await this.#bindUser(phone, code);
      else {
        const { type } = this.route.arguments;
        void this.navigator.push('/auth_conflict', { platform: 'phone', code, otherUserData: owner.data, type });
      }
    });

  async #bindUser(phone: string, code: string) {
    const reply = await this.net.phoneBind(phone, code);
    if (!reply.ok) return showFailure(reply, 'center');
    await this.user.updateUserData(reply.data);
    if (this.route.arguments.type === 'login') return void this.navigator.replaceAll('/main-page');
    showToast(translate('bindSuccess'));
    this.route.close();
  }
}
