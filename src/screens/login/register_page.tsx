import { translate } from '../../l10n/translate';
import { Consent } from './consent';
import { FieldRow, NewPasswordRows, PhoneProofRows } from './field_row';
import { FormPage } from './form_page';
import type { RegisterController } from './register_controller';

export const RegisterPage = ({ register }: { register: RegisterController }) => (
  <FormPage
    title={translate('register')}
    button={translate('register')}
    work={register.work}
    onSubmit={register.register}
    footer={<p>{translate('loginAccountNow')}</p>}
  >
    <FieldRow
      field={register.userName}
      hint={translate('inputNickName')}
      rule={translate('correctUsername')}
      maxLength={10}
      autocomplete="nickname"
    />
    <PhoneProofRows proof={register.proof} />
    <NewPasswordRows password={register.password} repeated={register.repeated} />
    <Consent isAgree={register.isAgree} onChange={register.changeReadOK} terms={translate('serviceAgreement')} />
  </FormPage>
);
