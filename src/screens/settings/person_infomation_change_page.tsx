import { translate } from '../../l10n/translate';
import { SportProfileForm } from './sport_profile_form';
import type { SportProfileFormController } from './sport_profile_form_controller';
import css from './person_infomation_change_page.module.css';

declare module '../../platform/navigator' {
  interface RouteMap {
    '/person_infomation_change': object;
  }
}

/** What newcomers see first */
export const PersonInfomationChangePage = ({ form }: { form: SportProfileFormController }) => (
  <main class={css.page}>
    <SportProfileForm form={form} buttonText={translate('agreeAndEnter')} showIntro fillHeight />
  </main>
);
