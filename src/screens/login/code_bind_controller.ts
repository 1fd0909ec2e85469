import type { AccountNet } from '../../backend/account_net';
import type { Clock } from '../../platform/clock';
import type { Navigator, Route } from '../../platform/navigator';
import type { UserStore } from '../../stores/user_store';
import { OneAtATime } from '../shared/one_at_a_time';
import { showFailure } from '../shared/show_failure';
import { PhoneProof } from './phone_proof';

declare module '../../platform/navigator' {
  interface RouteMap {
    /** The backend gets `extra` as it is. */
    '/code_bind': { in: { extra: string } };
  }
}

export class CodeBindController {
  readonly proof: PhoneProof;
  readonly work = new OneAtATime();

  constructor(
    private readonly net: Pick<AccountNet, 'sendCode' | 'codeBind'>,
    private readonly user: Pick<UserStore, 'updateUserData'>,
    private readonly navigator: Navigator,
    private readonly route: Route<'/code_bind'>,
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
      const reply = await this.net.codeBind({ ...this.proof.texts, ...this.route.arguments });
      if (!reply.ok) return showFailure(reply);
      await this.user.updateUserData(reply.data);
      void this.navigator.replaceAll('/main-page');
    });

  toOtherBind = () => void this.navigator.replace(this.route, '/pwd_bind', this.route.arguments);
}
