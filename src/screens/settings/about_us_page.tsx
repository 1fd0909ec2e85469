import { useContext } from 'preact/hooks';
import { translate } from '../../l10n/translate';
import { CustomAppBar } from '../../ui/custom_app_bar';
import { openLegalPage } from '../../ui/legal_pages';
import { Surroundings } from '../../ui/surroundings';
import { SettingItemView } from '../shared/setting_item_view';
import type { AboutUsController } from './about_us_controller';
import css from './about_us_page.module.css';

declare module '../../platform/navigator' {
  interface RouteMap {
    '/about_us': object;
  }
}

const documents = ['termOfService', 'disClaimer', 'privacyPolicy'] as const;

export function AboutUsPage({ about }: { about: AboutUsController }) {
  const { navigator } = useContext(Surroundings);
  return (
    <div class={css.page}>
      <CustomAppBar title={translate('aboutUs')} />
      <main class={css.panel}>
        <img class={css.icon} src="/assets/img/icon.png" alt="" />
        <p class={css.name}>{translate('appDisplayName')}</p>
        <div class={css.rows}>
          {documents.map((name) => (
            <SettingItemView key={name} title={translate(name)} onClick={() => void openLegalPage(navigator, name)} />
          ))}
          <SettingItemView title={translate('checkForUpdates')} value={about.version} onClick={about.upgrade} />
        </div>
      </main>
    </div>
  );
}
