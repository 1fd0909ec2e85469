import { translate } from '../../l10n/translate';
import type { UserStore } from '../../stores/user_store';
import { CustomAppBar } from '../../ui/custom_app_bar';
import { KoSwitch } from '../../ui/ko_switch';
import { AccountItemView } from '../shared/setting_item_view';
import type { AccountController } from './account_controller';
import css from './account_page.module.css';

declare module '../../platform/navigator' {
  interface RouteMap {
    '/account': object;
  }
}

interface Props {
  account: AccountController;
  user: Pick<UserStore, 'userData'>;
}

function passwordText({ passwordSet: { value: isSet } }: AccountController) {
  if (isSet === undefined) return '--';
  return translate(isSet ? 'passwordIsSet' : 'notSet');
}

export const AccountPage = ({ account, user }: Props) => (
  <div class={css.page}>
    <CustomAppBar title={translate('accountAndSecurity')} />
    <main>
      <div class={css.rows}>
        <AccountItemView
          title={translate('bindPhone')}
          subtitle={user.userData.value.phone}
          actionText={translate('changeNumber')}
          showArrow
          onClick={account.changePhone}
        />
        <AccountItemView
          title={translate('accountPassword')}
          subtitle={passwordText(account)}
          actionText={translate('changePassword')}
          showArrow
          onClick={account.resetPassword}
        />
      </div>
      <h2>{translate('thirdPartyAccounts')}</h2>
      {account.wxInstalled.value && (
        <AccountItemView title={translate('platformWeixin')}>
          <KoSwitch isOn={account.isWXBound} label={translate('platformWeixin')} onChange={account.switchWX} />
        </AccountItemView>
      )}
      <div class={css.end}>
        <AccountItemView
          title={translate('deleteAccount')}
          tip={translate(account.deletion.isBusy.value ? 'deletingAccount' : 'deleteAccountTip')}
          muted
          showArrow
          onClick={account.deleteUser}
        />
      </div>
    </main>
  </div>
);
