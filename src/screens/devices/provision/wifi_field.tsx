import type { ReadonlySignal, Signal } from '@preact/signals';
import type { Ref } from 'preact';
import { translate } from '../../../l10n/translate';
import type { SoftApProvisionController } from './softap_provision_controller';
import css from './wifi_field.module.css';

interface Props {
  label: string;
  hint?: string;
  value: Signal<string>;
  disabled: ReadonlySignal<boolean>;
  type?: 'text' | 'password';
  enterKeyHint: 'next' | 'done';
  field?: Ref<HTMLInputElement>;
  onEnter: () => void;
}

/** A name and a field in one card. The browser neither corrects nor keeps what is typed. */
export const WifiField = ({ label, hint = '', value, type = 'text', field = null, onEnter, ...attributes }: Props) => (
  <label class={css.field}>
    <span>{label}</span>
    <input
      {...attributes}
      ref={field}
      type={type as 'text'}
      placeholder={hint}
      autocomplete="off"
      autocapitalize="off"
      spellcheck={false}
      value={value}
      onInput={(event) => (value.value = event.currentTarget.value)}
      onKeyDown={(event) => event.key === 'Enter' && onEnter()}
    />
  </label>
);

interface PasswordProps {
  provision: SoftApProvisionController;
  field?: Ref<HTMLInputElement>;
  onEnter: () => void;
}

export const PasswordField = ({ provision, ...rest }: PasswordProps) => (
  <WifiField
    {...rest}
    label={translate('softApWifiPassword')}
    type="password"
    value={provision.password}
    disabled={provision.busy}
    enterKeyHint="done"
  />
);
