import { translate } from '../../l10n/translate';
import { CodeRow, NewPasswordRows } from './field_row';
import { FormPage } from './form_page';
import type { ResetPasswordController } from './reset_password_controller';

export const ResetPasswordPage = ({ reset }: { reset: ResetPasswordController }) => (
  <FormPage
    title={translate('resetPassword')}
    button={translate('resetPassword')}
    work={reset.work}
    onSubmit={reset.resetPassword}
  >
    <NewPasswordRows password={reset.password} repeated={reset.repeated} />
    <CodeRow field={reset.code} sms={reset.sms} sendCode={reset.sendCode} />
  </FormPage>
);
