import { computed } from '@preact/signals';
import type { AccountNet } from '../../backend/account_net';
import type { Navigator, Route } from '../../platform/navigator';
import type { UserStore } from '../../stores/user_store';
import { checkPhone, checkPwd } from '../shared/input_checks';
import { OneAtATime } from '../shared/one_at_a_time';
import { showFailure } from '../shared/show_failure';
import { FormField } from './form_field';

declare module '../../platform/navigator' {
  interface RouteMap {
    /** The backend gets `extra` as it is. */
    '/pwd_bind': { in: { extra: string } };
  }
}

export class PwdBindController {
  readonly phone = new FormField(checkPhone);
  readonly password = new FormField(checkPwd);
  readonly canBind = computed(() => this.phone.isValid.value && this.password.isValid.value);
  readonly work = new OneAtATime();

  constructor(
    private readonly net: Pick<AccountNet, 'pwdBind'>,
    private readonly user: Pick<UserStore, 'updateUserData'>,
    private readonly navigator: Navigator,
    private readonly route: Route<'/pwd_bind'>,
  ) {}

  bind = () =>
    this.work.run(async () => {
      if (!this.canBind.value) return;
      const [phone, password] = [this.phone.text.value, this.password.text.value];
      const reply = await this.net.pwdBind({ phone, password, ...this.route.arguments });
      if (!reply.ok) return showFailure(reply);
      await this.user.updateUserData(reply.data);
      void this.navigator.replaceAll('/main-page');
    });

  toOtherBind = () => void this.navigator.replace(this.route, '/code_bind', this.route.arguments);
}
