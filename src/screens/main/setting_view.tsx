import type { ComponentChildren } from 'preact';
import { useContext } from 'preact/hooks';
import { translate, type MessageKey } from '../../l10n/translate';
import type { RouteName } from '../../platform/navigator';
import type { UserStore } from '../../stores/user_store';
import { CustomAppBar } from '../../ui/custom_app_bar';
import { KoCard } from '../../ui/ko_card';
import { KoSwitch } from '../../ui/ko_switch';
import { Surroundings } from '../../ui/surroundings';
import { TintedIcon } from '../../ui/tinted_icon';
import { CardButton } from '../shared/cards';
import { UserAvatar } from '../shared/user_avatar';
import type { SettingController } from './setting_controller';
import css from './setting_view.module.css';

declare module '../../platform/navigator' {
  interface RouteMap {
    /** Another page has the name "/setting". */
    '/setting_menu': object;
  }
}

interface Props {
  setting: SettingController;
  user: UserStore;
}

/** The menu of all settings. */
export function SettingView({ setting, user }: Props) {
  const { navigator } = useContext(Surroundings);
  const open = (name: Extract<RouteName, '/PERSON_INFOMATION' | '/account' | '/about_us' | '/feekback'>) => () =>
    void navigator.push(name);
  return (
    <div class={css.page}>
      <CustomAppBar />
      <main class={css.body}>
        <h1>{translate('setting')}</h1>
        <Profile user={user} onTap={open('/PERSON_INFOMATION')} />

        <Section title="accountSection">
          <Row title="personakInformation" icon="personal_information" onTap={open('/PERSON_INFOMATION')} />
          <Row title="accountInfo" icon="account_security" onTap={open('/account')} />
        </Section>
        <Section title="generalSection">
          <Row
            title="pushSettings"
            icon="push_settings"
            trailing={
              <KoSwitch
                isOn={setting.areNotificationsOn}
                label={translate('pushSettings')}
                onChange={setting.switchNotifications}
              />
            }
          />
          <Row title="clearCache" icon="clear_cache" onTap={setting.clearCache} />
        </Section>
        <Section title="supportSection">
          <Row title="aboutUs" icon="about_us" onTap={open('/about_us')} />
          <Row title="contactCustomerService" icon="contact_customer_service" onTap={setting.contactService} />
          <Row title="opinionsAndFeedback" icon="opinions_with_feedback" onTap={open('/feekback')} />
        </Section>

        <button type="button" class={css.logOut} onClick={setting.logOut}>
          {translate('signOut')}
        </button>
      </main>
    </div>
  );
}

function Profile({ user: { userData }, onTap }: Pick<Props, 'user'> & { onTap: () => void }) {
  const { userName, signature } = userData.value;
  return (
    <KoCard.nomal1 class={css.profile}>
      <span class={css.avatar}>
        <UserAvatar of={userData.value} size={140} />
      </span>
      <div class={css.person}>
        <CardButton onClick={onTap}>{userName?.trim() || translate('nicknameNotSet')}</CardButton>
        <p>{signature?.trim() || translate('completeProfileHint')}</p>
      </div>
      <TintedIcon name="ui_forward" size={48} />
    </KoCard.nomal1>
  );
}

const Section = ({ title, children }: { title: MessageKey; children: ComponentChildren }) => (
  <section class={css.section}>
    <h2>{translate(title)}</h2>
    <KoCard.nomal1 class={css.menu}>{children}</KoCard.nomal1>
  </section>
);

interface RowProps {
  title: MessageKey;
  icon: string;
  onTap?: () => void;
  /** In the place of the chevron, for a row that leads nowhere */
  trailing?: ComponentChildren;
}

function Row({ title, icon, onTap, trailing }: RowProps) {
  const content = (
    <>
      <img src={`/assets/svg/${icon}.svg`} alt="" />
      <span>{translate(title)}</span>
      {trailing ?? <TintedIcon name="ui_forward" size={40} class={css.chevron} />}
    </>
  );
  return onTap ? (
    <button type="button" class={css.row} onClick={onTap}>
      {content}
    </button>
  ) : (
    <div class={css.row}>{content}</div>
  );
}
