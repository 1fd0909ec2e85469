import type { AccountNet } from '../../backend/account_net';
import { translate } from '../../l10n/translate';
import type { Clock } from '../../platform/clock';
import type { Route } from '../../platform/navigator';
import { showToast } from '../../ui/toast';
import { checkPhone, checkPwd, checkRepeatPwd } from '../shared/input_checks';
import { OneAtATime } from '../shared/one_at_a_time';
import { showFailure } from '../shared/show_failure';
import { checkFields, FormField } from './form_field';
import { isWholeCode } from './phone_proof';
import { SmsCode } from './sms_code';

declare module '../../platform/navigator' {
  interface RouteMap {
    /** The number is the signed-in person's own. */
    '/resetPassword': { in: { phone: string } };
  }
}

export class ResetPasswordController {
  readonly password = new FormField(checkPwd);
  readonly repeated = new FormField((text) => checkRepeatPwd(this.password.text.value, text));
  readonly code = new FormField(isWholeCode);
  readonly sms: SmsCode;
  readonly work = new OneAtATime();

  constructor(
    private readonly net: Pick<AccountNet, 'sendCode' | 'resetPassword'>,
    private readonly route: Pick<Route<'/resetPassword'>, 'arguments' | 'close'>,
    clock: Clock,
  ) {
    this.sms = new SmsCode(net, clock);
  }

  onClose() {
    this.sms.onClose();
  }

  sendCode = () => this.sms.send(this.route.arguments.phone, 'phoneMissingTip');

  resetPassword = () =>
    this.work.run(async () => {
      const { phone } = this.route.arguments;
      if (!this.#checkMsgIsOk(phone)) return;
      const password = this.password.text.value;
      const reply = await this.net.resetPassword({ userName: '', phone, password, code: this.code.text.value });
      if (reply.ok) this.route.close();
      else showFailure(reply);
    });

  #checkMsgIsOk(phone: string) {
    if (!checkPhone(phone)) {
      showToast(translate('invalidPhoneTip'));
      return false;
    }
    return checkFields([
      [this.code, 'invalidCodeTip'],
      [this.password, 'invalidPasswordTip'],
      [this.repeated, 'repeatPasswordTip'],
    ]);
  }
}
