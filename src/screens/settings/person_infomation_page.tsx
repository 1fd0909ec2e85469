import { translate } from '../../l10n/translate';
import { usualStepGoal, type UserStore } from '../../stores/user_store';
import { CustomAppBar } from '../../ui/custom_app_bar';
import { SettingItemView3 } from '../shared/setting_item_view';
import { UserAvatar } from '../shared/user_avatar';
import { stepsText, type PersonInfomationController } from './person_infomation_controller';
import { SportProfileForm } from './sport_profile_form';
import type { SportProfileFormController } from './sport_profile_form_controller';
import css from './person_infomation_page.module.css';

declare module '../../platform/navigator' {
  interface RouteMap {
    '/PERSON_INFOMATION': object;
  }
}

interface Props {
  person: PersonInfomationController;
  user: UserStore;
  form: SportProfileFormController;
}

export function PersonInfomationPage({ person, user, form }: Props) {
  const { userName, signature, goalStepCount } = user.userData.value;
  return (
    <div class={css.page}>
      <CustomAppBar title={translate('personakInformation')} />
      <main>
        <button
          type="button"
          class={css.avatar}
          aria-label={translate('profilePicture')}
          aria-busy={person.upload.isBusy}
          onClick={person.changeAvatar}
        >
          <UserAvatar of={user.userData.value} size={227} />
        </button>
        <div class={css.rows}>
          <SettingItemView3 title={translate('name')} value={userName} onClick={person.changeName} />
          <SettingItemView3
            title={translate('signature')}
            value={signature || translate('signatureMissing')}
            onClick={person.changeSignature}
          />
        </div>
        <SportProfileForm form={form} buttonText={translate('save')} />
        <div class={css.rows}>
          <SettingItemView3
            title={translate('targetStepNumber')}
            value={stepsText(goalStepCount || usualStepGoal)}
            onClick={person.changeStepTarget}
          />
        </div>
      </main>
    </div>
  );
}
