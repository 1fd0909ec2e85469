import { translate } from '../../l10n/translate';
import { PhoneProofRows } from './field_row';
import { FormPage } from './form_page';
import type { PhoneBindController } from './phone_bind_controller';

export const PhoneBindPage = ({ binding }: { binding: PhoneBindController }) => (
  <FormPage
    title={translate('bindPhone')}
    button={translate('bind')}
    work={binding.work}
    canSubmit={binding.proof.isValid}
    onSubmit={binding.bind}
  >
    <PhoneProofRows proof={binding.proof} />
  </FormPage>
);
