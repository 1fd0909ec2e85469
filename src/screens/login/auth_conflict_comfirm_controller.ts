import type { AccountNet } from '../../backend/account_net';
import { translate } from '../../l10n/translate';
import type { Navigator } from '../../platform/navigator';
import type { UserStore } from '../../stores/user_store';
import { showToast } from '../../ui/toast';
import { OneAtATime } from '../shared/one_at_a_time';
import { showFailure } from '../shared/show_failure';
import type { AuthConflict } from './auth_conflict';

export class AuthConflictComfirmController {
  readonly work = new OneAtATime();

  constructor(
    private readonly net: Pick<AccountNet, 'wxBind' | 'appleBind' | 'phoneBind'>,
    private readonly user: Pick<UserStore, 'updateUserData'>,
    private readonly navigator: Navigator,
    private readonly conflict: AuthConflict,
  ) {}

  /** Binds the identity. A second tap would use the same code again, and its error would follow the success. */
  auth = () =>
    this.work.run(async () => {
      const { platform, type } = this.conflict;
      const reply = await this.#bind();
      if (!reply.ok) return showFailure(reply, platform === 'phone' ? 'center' : undefined);
      showToast(translate('bindSuccess'));
      await this.user.updateUserData(reply.data);
      if (type === 'login') void this.navigator.replaceAll('/main-page');
      else this.navigator.backTo('/account');
    });

  #bind() {
    const { platform, code, otherUserData } = this.conflict;
    if (platform === 'weixin') return this.net.wxBind(code);
    if (platform === 'apple') return this.net.appleBind(code);
    return this.net.phoneBind(otherUserData?.phone ?? '', code);
  }
}
