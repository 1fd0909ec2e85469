import { signal } from '@preact/signals';
import type { FeedbackNet } from '../../backend/feedback_net';
import { translate, type MessageKey } from '../../l10n/translate';
import type { Navigator } from '../../platform/navigator';
import type { UserStore } from '../../stores/user_store';
import { showToast } from '../../ui/toast';
import { checkPhone } from '../shared/input_checks';
import { OneAtATime } from '../shared/one_at_a_time';
import { showFailure } from '../shared/show_failure';

const noType = -1;
const shortestMessage = 10;

export class FeekbackController {
  readonly selectedType = signal(noType);
  readonly phone = signal('');
  readonly name = signal('');
  readonly content = signal('');
  readonly sending = new OneAtATime();

  constructor(
    private readonly net: Pick<FeedbackNet, 'addFeedback'>,
    private readonly user: Pick<UserStore, 'userId'>,
    private readonly navigator: Navigator,
  ) {}

  select = (type: number) => {
    this.selectedType.value = type;
  };

  toFeeckbackList = () => void this.navigator.push('/feekback_list');

  submit = async () => {
    const complaint = this.#complaint();
    if (complaint) showToast(translate(complaint));
    else await this.sending.run(this.#send);
  };

  #complaint(): MessageKey | undefined {
    if (!checkPhone(this.phone.value)) return 'invalidPhoneTip';
    if (this.content.value.length < shortestMessage) return 'feedbackTooShort';
    if (!this.name.value) return 'contactName';
    if (this.selectedType.value === noType) return 'feedbackTypeMissing';
    return undefined;
  }

  /** The name isn't sent: the backend has no place for it. */
  readonly #send = async () => {
    const feedbackContent = this.content.value;
    const reply = await this.net.addFeedback({
      feedbackUserId: this.user.userId ?? 0,
      phone: this.phone.value,
      feedbackContent,
      feedbackType: this.selectedType.value,
    });
    if (!reply.ok) return showFailure(reply);
    showToast(translate('feedbackSent'));
    if (this.content.value === feedbackContent) this.content.value = ''; // Not what they have typed since.
  };
}
