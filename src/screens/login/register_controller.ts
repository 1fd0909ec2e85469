import { signal } from '@preact/signals';
import type { AccountNet } from '../../backend/account_net';
import { translate } from '../../l10n/translate';
import type { Clock } from '../../platform/clock';
import type { Navigator } from '../../platform/navigator';
import type { UserStore } from '../../stores/user_store';
import { showToast } from '../../ui/toast';
import { checkPwd, checkRepeatPwd } from '../shared/input_checks';
import { OneAtATime } from '../shared/one_at_a_time';
import { showFailure } from '../shared/show_failure';
import { checkFields, FormField } from './form_field';
import { PhoneProof } from './phone_proof';

declare module '../../platform/navigator' {
  interface RouteMap {
    '/register': object;
  }
}

const isQuiet = true;

export class RegisterController {
  readonly userName = new FormField((text) => text.length >= 1 && text.length <= 10, { isQuiet });
  readonly proof: PhoneProof;
  readonly password = new FormField(checkPwd, { isQuiet });
  readonly repeated = new FormField((text) => checkRepeatPwd(this.password.text.value, text), { isQuiet });
  readonly isAgree = signal(false);
  readonly work = new OneAtATime();

  constructor(
    private readonly net: Pick<AccountNet, 'sendCode' | 'register' | 'login'>,
    private readonly user: Pick<UserStore, 'updateUserData'>,
    private readonly navigator: Navigator,
    clock: Clock,
  ) {
    this.proof = new PhoneProof(net, clock, { isQuiet });
  }

  onClose() {
    this.proof.onClose();
  }

  changeReadOK = () => {
    this.isAgree.value = !this.isAgree.value;
  };

  register = () =>
    this.work.run(async () => {
      if (!this.#checkMsgIsOk()) return;
      const { phone, code } = this.proof.texts;
      const password = this.password.text.value;
      const registered = await this.net.register({ userName: this.userName.text.value, phone, password, code });
      if (!registered.ok) return showFailure(registered);

      // The reply doesn't say who was registered.
      const login = await this.net.login(phone, password);
      if (login.ok) await this.user.updateUserData(login.data);
      void this.navigator.replaceAll(login.ok ? '/main-page' : '/login');
    });

  #checkMsgIsOk() {
    const isFilled = checkFields([
      [this.userName, 'invalidNameTip'],
      [this.proof.phone, 'invalidPhoneTip'],
      [this.proof.code, 'invalidCodeTip'],
      [this.password, 'invalidPasswordTip'],
      [this.repeated, 'repeatPasswordTip'],
    ]);
    if (isFilled && !this.isAgree.value) showToast(translate('tickAgreementTip'));
    return isFilled && this.isAgree.value;
  }
}
