import type { UpdatePersonalInformationRequest } from '../../backend/profile_net';
import { translate, translateWithParams } from '../../l10n/translate';
import type { Navigator } from '../../platform/navigator';
import type { ProfileStore } from '../../stores/profile_store';
import { usualStepGoal, type UserStore } from '../../stores/user_store';
import { showToast } from '../../ui/toast';
import { OneAtATime } from '../shared/one_at_a_time';
import { showFailure } from '../shared/show_failure';

const stepTargets = Array.from({ length: 100 }, (_, index) => String((100 - index) * 1000));

export const stepsText = (count: string | number) => translateWithParams('stepsAmount', { count });

/** Changes what people show of themselves. Each answer is sent at once. */
export class PersonInfomationController {
  readonly upload = new OneAtATime();

  constructor(
    private readonly user: Pick<UserStore, 'userData'>,
    private readonly profile: Pick<ProfileStore, 'updateImage' | 'updatePersonalInformation'>,
    private readonly navigator: Navigator,
  ) {}

  changeAvatar = () =>
    this.upload.run(async () => {
      const reply = await this.profile.updateImage();
      if (reply && !reply.ok) showFailure(reply);
    });

  changeName = async () => {
    const userName = await this.#ask(translate('modifyTheName'), translate('inputNickName'), 10);
    if (userName) await this.#change({ userName });
  };

  changeSignature = async () => {
    const signature = await this.#ask(translate('modifySignature'), translate('inputSignature'), 15);
    if (signature) await this.#change({ signature });
  };

  changeStepTarget = async () => {
    const stored = stepTargets.indexOf(this.user.userData.value.goalStepCount ?? '');
    const index = await this.navigator.push('KoSelectDialog', {
      title: translate('setTargetSteps'),
      items: stepTargets.map(stepsText),
      index: stored < 0 ? stepTargets.indexOf(String(usualStepGoal)) : stored,
    });
    if (index !== undefined) await this.#change({ goalStepCount: stepTargets[index]! });
  };

  #ask(title: string, hint: string, maxLength: number) {
    const accept = (text: string) => {
      if (!text) showToast(translate('emptyTextTip'));
      return text !== '';
    };
    return this.navigator.push('KoInputDialog', { title, hint, maxLength, accept });
  }

  async #change(request: UpdatePersonalInformationRequest) {
    const reply = await this.profile.updatePersonalInformation(request);
    if (!reply.ok) showFailure(reply);
  }
}
