import type { LoginResponse } from '../../backend/login_response';
import { translateWithParams } from '../../l10n/translate';
import type { UserStore } from '../../stores/user_store';
import { TintedIcon } from '../../ui/tinted_icon';
import { UserAvatar } from '../shared/user_avatar';
import { platformName, type AuthConflict } from './auth_conflict';
import type { AuthConflictComfirmController } from './auth_conflict_comfirm_controller';
import { ConflictButtons } from './conflict_buttons';
import css from './auth_conflict_comfirm_page.module.css';

interface Props {
  conflict: AuthConflict;
  comfirm: AuthConflictComfirmController;
  user: Pick<UserStore, 'userData'>;
  onCancel: () => void;
}

/** Shows which account the identity will lead to, and binds it. */
export function AuthConflictComfirmPage({ conflict, comfirm, user, onCancel }: Props) {
  const self = user.userData.value;
  return (
    <main class={css.page}>
      <p class={css.outcome}>
        {translateWithParams('conflictOutcome', { platform: platformName(conflict) })}
        <br />[{self.userName}]
      </p>
      <div class={css.accounts}>
        <Account of={conflict.otherUserData} size={181} />
        <TintedIcon name="icon_arrow" size={90} />
        <Account of={self} size={257} />
      </div>
      <ConflictButtons busy={comfirm.work.isBusy} onContinue={comfirm.auth} onCancel={onCancel} />
    </main>
  );
}

const Account = ({ of, size }: { of: LoginResponse | null; size: number }) => (
  <figure>
    <UserAvatar of={of} size={size} />
    <figcaption>{of?.userName}</figcaption>
  </figure>
);
