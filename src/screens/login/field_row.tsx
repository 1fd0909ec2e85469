import type { ComponentChildren } from 'preact';
import { useId } from 'preact/hooks';
import { translate } from '../../l10n/translate';
import { KoTextFiled } from '../../ui/ko_text_filed';
import type { FormField } from './form_field';
import type { PhoneProof } from './phone_proof';
import type { SmsCode } from './sms_code';
import css from './field_row.module.css';

interface RowProps {
  field: FormField;
  hint: string;
  /** Stands below while the field breaks it. */
  rule: string;
  maxLength: number;
  inputMode?: 'tel' | 'numeric';
  autocomplete: string;
  type?: 'password';
  /** At the right end */
  children?: ComponentChildren;
}

export function FieldRow({ field, rule, children, ...input }: RowProps) {
  const ruleId = useId();
  return (
    <div class={css.row}>
      <div class={css.line}>
        <KoTextFiled.nomal {...input} value={field.text} aria-describedby={ruleId} />
        {children}
      </div>
      <p id={ruleId}>{!field.isValid.value && rule}</p>
    </div>
  );
}

export const PhoneRow = ({ field }: { field: FormField }) => (
  <FieldRow
    field={field}
    hint={translate('inputMobileTip')}
    rule={translate('phoneRule')}
    maxLength={11}
    inputMode="tel"
    autocomplete="tel-national"
  />
);

interface CodeRowProps {
  field: FormField;
  sms: SmsCode;
  sendCode: () => unknown;
}

export const CodeRow = ({ field, ...sending }: CodeRowProps) => (
  <FieldRow
    field={field}
    hint={translate('inputCodeTip')}
    rule={translate('verificationCodeNum')}
    maxLength={6}
    inputMode="numeric"
    autocomplete="one-time-code"
  >
    <SendCode {...sending} />
  </FieldRow>
);

export const PhoneProofRows = ({ proof }: { proof: PhoneProof }) => (
  <>
    <PhoneRow field={proof.phone} />
    <CodeRow field={proof.code} sms={proof.sms} sendCode={proof.sendCode} />
  </>
);

/** A password that is being chosen, typed twice */
export const NewPasswordRows = ({ password, repeated }: { password: FormField; repeated: FormField }) => (
  <>
    <FieldRow
      field={password}
      hint={translate('enterPasswordTip')}
      rule={translate('correctPasswordTip')}
      maxLength={16}
      type="password"
      autocomplete="new-password"
    />
    <FieldRow
      field={repeated}
      hint={translate('enterAgainPasswordTip')}
      rule={translate('passwordMustConsistent')}
      maxLength={16}
      type="password"
      autocomplete="new-password"
    />
  </>
);

/** Its own component, so that the countdown draws this label alone every second. */
export function SendCode({ sms, sendCode }: Omit<CodeRowProps, 'field'>) {
  const seconds = sms.codeCountdown.value;
  return (
    <button type="button" class={css.sendCode} onClick={sendCode} disabled={seconds >= 0}>
      {seconds < 0 ? translate('send') : seconds}
    </button>
  );
}
