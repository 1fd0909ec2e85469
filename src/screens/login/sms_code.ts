import { signal } from '@preact/signals';
import type { AccountNet } from '../../backend/account_net';
import { translate, type MessageKey } from '../../l10n/translate';
import type { Clock } from '../../platform/clock';
import { showToast } from '../../ui/toast';
import { checkPhone } from '../shared/input_checks';

const resendSeconds = 60;

/** Sends codes to phones, one a minute. */
export class SmsCode {
  /** Seconds until another may be asked for; below 0 it may be now. */
  readonly codeCountdown = signal(-1);
  #stopTimer = () => {};

  constructor(
    private readonly net: Pick<AccountNet, 'sendCode'>,
    private readonly clock: Clock,
  ) {}

  /** Resolves to true once a code is on its way. */
  async send(phone: string, complaint: MessageKey = 'invalidPhoneTip') {
    if (this.codeCountdown.value >= 0) return false;
    if (!checkPhone(phone)) {
      showToast(translate(complaint));
      return false;
    }
    this.#startTimer();
    const reply = await this.net.sendCode(phone);
    return reply.ok;
  }

  onClose() {
    this.#stopTimer();
  }

  /** Measured, not counted: people leave the app to read the code, and the phone halts it meanwhile. */
  #startTimer() {
    const startedAt = this.clock.now();
    this.codeCountdown.value = resendSeconds;
    this.#stopTimer = this.clock.every(1000, () => {
      const left = resendSeconds - Math.round((this.clock.now() - startedAt) / 1000);
      this.codeCountdown.value = left > resendSeconds ? -1 : left; // The phone's clock may have been set back.
      if (this.codeCountdown.value < 0) this.#stopTimer();
    });
  }
}
