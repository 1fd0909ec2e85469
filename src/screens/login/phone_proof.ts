import { computed } from '@preact/signals';
import type { AccountNet } from '../../backend/account_net';
import type { Clock } from '../../platform/clock';
import { checkPhone } from '../shared/input_checks';
import { FormField } from './form_field';
import { SmsCode } from './sms_code';

export const isWholeCode = (text: string) => text.length === 6;

/** The two rows of a form for a phone number and the code sent to it */
export class PhoneProof {
  readonly phone: FormField;
  readonly code: FormField;
  readonly isValid = computed(() => this.phone.isValid.value && this.code.isValid.value);
  readonly sms: SmsCode;

  constructor(net: Pick<AccountNet, 'sendCode'>, clock: Clock, options?: { isQuiet: boolean }) {
    this.phone = new FormField(checkPhone, options);
    this.code = new FormField(isWholeCode, options);
    this.sms = new SmsCode(net, clock);
  }

  get texts() {
    return { phone: this.phone.text.value, code: this.code.text.value };
  }

  sendCode = () => this.sms.send(this.phone.text.value);

  onClose() {
    this.sms.onClose();
  }
}
