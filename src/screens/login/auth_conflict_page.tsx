import { translate, translateWithParams } from '../../l10n/translate';
import type { UserStore } from '../../stores/user_store';
import { CustomAppBar } from '../../ui/custom_app_bar';
import { TintedIcon } from '../../ui/tinted_icon';
import { UserAvatar } from '../shared/user_avatar';
import { platformName, type AuthConflict } from './auth_conflict';
import { ConflictButtons } from './conflict_buttons';
import css from './auth_conflict_page.module.css';

interface Props {
  conflict: AuthConflict;
  user: Pick<UserStore, 'userData'>;
  onContinue: () => void;
  onCancel: () => void;
}

/** Explains what binding takes away from the other account. */
export function AuthConflictPage({ conflict, user, ...answers }: Props) {
  const { otherUserData } = conflict;
  const platform = platformName(conflict);
  const name = otherUserData?.userName ?? '';
  return (
    <div class={css.page}>
      <CustomAppBar title={translateWithParams('conflictTitle', { platform })} />
      <main>
        {otherUserData && (
          <section class={css.accounts}>
            <p>
              {translateWithParams('conflictOwner', { platform })}
              <br />[{name}]
            </p>
            <div>
              <UserAvatar of={otherUserData} size={181} />
              <TintedIcon name="icon_association" size={90} />
              <UserAvatar of={user.userData.value} size={181} />
            </div>
          </section>
        )}
        <h2>{translate('conflictNotice')}</h2>
        <p class={css.warning}>{translateWithParams('conflictWarning', { platform, name: breakable(name) })}</p>
        <ConflictButtons {...answers} />
      </main>
    </div>
  );
}

/** A long name may go on in the next line after any of its characters. */
function breakable(name: string) {
  return Array.from(new Intl.Segmenter().segment(name), ({ segment }) => segment).join('\u200b');
}
