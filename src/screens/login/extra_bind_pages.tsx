import type { ReadonlySignal } from '@preact/signals';
import type { ComponentChildren } from 'preact';
import { translate } from '../../l10n/translate';
import type { CodeBindController } from './code_bind_controller';
import { FieldRow, PhoneProofRows, PhoneRow } from './field_row';
import { FormPage } from './form_page';
import type { PwdBindController } from './pwd_bind_controller';
import css from './form_page.module.css';

interface Props {
  binding: CodeBindController | PwdBindController;
  canSubmit: ReadonlySignal<boolean>;
  /** Leads to the other of the two pages. */
  link: string;
  children: ComponentChildren;
}

const ExtraBindPage = ({ binding, canSubmit, link, children }: Props) => (
  <FormPage
    header={<img class={css.icon} src="/assets/img/icon.png" alt={translate('appDisplayName')} />}
    title={translate('bindPhone')}
    button={translate('register')}
    work={binding.work}
    canSubmit={canSubmit}
    onSubmit={binding.bind}
    footer={
      <button type="button" onClick={binding.toOtherBind}>
        {link}
      </button>
    }
  >
    {children}
  </FormPage>
);

export const CodeBindPage = ({ binding }: { binding: CodeBindController }) => (
  <ExtraBindPage binding={binding} canSubmit={binding.proof.isValid} link={translate('bindByPassword')}>
    <PhoneProofRows proof={binding.proof} />
  </ExtraBindPage>
);

export const PwdBindPage = ({ binding }: { binding: PwdBindController }) => (
  <ExtraBindPage binding={binding} canSubmit={binding.canBind} link={translate('bindByCode')}>
    <PhoneRow field={binding.phone} />
    <FieldRow
      field={binding.password}
      hint={translate('inputBoundPasswordTip')}
      rule={translate('boundPasswordRule')}
      maxLength={11}
      type="password"
      autocomplete="current-password"
    />
  </ExtraBindPage>
);
