import { computed, signal } from '@preact/signals';
import type { AccountNet } from '../../backend/account_net';
import type { LoginResponse } from '../../backend/login_response';
import { translate } from '../../l10n/translate';
import type { Navigator } from '../../platform/navigator';
import type { WXManager } from '../../platform/wechat';
import type { UserStore } from '../../stores/user_store';
import { showToast } from '../../ui/toast';
import { OneAtATime } from '../shared/one_at_a_time';
import { showFailure } from '../shared/show_failure';
import { weChatCode } from '../shared/wechat_code';

type Requests = 'hasPassword' | 'queryUserByWX' | 'wxBind' | 'wxUnBind' | 'logout';

/** How people get into their account, and how they leave it for good. */
export class AccountController {
  /** Undefined until the account has said so. */
  readonly passwordSet = signal<boolean | undefined>(undefined);
  readonly wxInstalled = signal(false);
  readonly isWXBound = computed(() => this.user.userData.value.openIdWX !== null);
  readonly deletion = new OneAtATime();
  readonly #binding = new OneAtATime();
  readonly #life = new AbortController();

  constructor(
    private readonly net: Pick<AccountNet, Requests>,
    private readonly user: Pick<UserStore, 'userData' | 'updateUserData' | 'changeUserData' | 'logout'>,
    private readonly weChat: Pick<WXManager, 'hasInstallWX' | 'auth'>,
    private readonly navigator: Navigator,
    /** Deletes what the phone keeps of an account beyond its logout. */
    private readonly forgetTrainings: (userId: number) => unknown,
  ) {}

  async onInit() {
    void this.queryHasPassword();
    this.wxInstalled.value = await this.weChat.hasInstallWX();
  }

  onClose() {
    this.#life.abort();
  }

  async queryHasPassword() {
    const reply = await this.net.hasPassword();
    if (reply.ok) this.passwordSet.value = reply.data === true;
  }

  changePhone = () => void this.navigator.push('/phone_bind', { type: 'auth' });

  resetPassword = async () => {
    await this.navigator.push('/resetPassword', { phone: this.user.userData.value.phone ?? '' });
    if (!this.#life.signal.aborted) await this.queryHasPassword();
  };

  switchWX = (isOn: boolean) => (isOn ? this.wxbind() : this.wxUnbind());

  /** The switch follows the account, not the finger: it moves when the binding is there. */
  async wxbind() {
    if (this.#binding.isBusy.value) return;
    const code = await weChatCode(this.weChat, this.#life.signal);
    if (code) await this.#binding.run(() => this.#bindUnlessTaken(code));
  }

  wxUnbind() {
    return this.#binding.run(async () => {
      const reply = await this.net.wxUnBind();
      if (!reply.ok) return;
      showToast(translate('weChatUnbound'));
      await this.user.changeUserData({ openIdWX: null });
    });
  }

  deleteUser = async () => {
    if (this.deletion.isBusy.value) return;
    const answer = await this.navigator.push('KoToggleComfirmDialog', {
      title: translate('logout'),
      content: translate('logoutTip'),
      label: translate('deleteAccountRead'),
    });
    if (!answer?.isConfirmed) return;
    if (answer.isTicked) await this.deletion.run(this.#delete);
    else showToast(translate('checkAndRead'));
  };

  async #bindUnlessTaken(code: string) {
    const owner = await this.net.queryUserByWX(code);
    if (!owner.ok) showFailure(owner);
    else if (this.#life.signal.aborted) return; // Nothing is bound yet, and the question would stand on another page.
    else if (owner.data) this.jumpToAuthConflict(code, owner.data);
    else await this.wxBindHandle(code);
  }

  async wxBindHandle(code: string) {
    const reply = await this.net.wxBind(code);
    if (!reply.ok) return showFailure(reply);
    showToast(translate('bindSuccess'));
    await this.user.updateUserData(reply.data);
  }

  jumpToAuthConflict(code: string, otherUserData: LoginResponse) {
    void this.navigator.push('/auth_conflict', { platform: 'weixin', code, otherUserData, type: 'auth' });
  }

  /** Never asked again: after a lost answer the account may be gone already. */
  readonly #delete = async () => {
    const reply = await this.net.logout();
    if (!reply.ok) return;
    void this.forgetTrainings(this.user.userData.value.userId!);
    void this.user.logout();
    showToast(translate('logoutSuccess'));
  };
}
