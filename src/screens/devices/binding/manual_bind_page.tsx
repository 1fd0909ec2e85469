import { seriesTabs } from '../../../devices/catalogue';
import { shownName } from '../../../devices/device_texts';
import { translate, translateWithParams } from '../../../l10n/translate';
import type { Route } from '../../../platform/navigator';
import { CustomAppBar } from '../../../ui/custom_app_bar';
import { KoTextFiled } from '../../../ui/ko_text_filed';
import { TabList } from '../../../ui/tab_list';
import { DevicePicture } from '../device_card';
import { BindSheetScaffold } from './bind_sheet_scaffold';
import type { Choice, ManualBindController } from './manual_bind_controller';
import css from './manual_bind_page.module.css';

interface Props {
  manual: ManualBindController;
}

export const ManualBindPage = ({ route, manual }: Props & { route: Route }) => (
  <BindSheetScaffold route={route}>
    <div class={css.page}>
      <CustomAppBar title={translate('manualAddDevice')} />
      <search class={css.search}>
        <KoTextFiled.search value={manual.searchText} hint={translate('searchDeviceHint')} />
      </search>
      {manual.searchText.value ? <Results manual={manual} /> : <Browsing manual={manual} />}
    </div>
  </BindSheetScaffold>
);

const Browsing = ({ manual }: Props) => (
  <main class={css.browsing}>
    <h2>{translate('deviceList')}</h2>
    <TabList
      class={css.tabs!}
      titles={seriesTabs.map((title) => translate(title))}
      index={manual.tabIndex.value}
      onTab={manual.updateTabIndex}
    />
    {/* Another list each time, or it would stay scrolled as far as the last one. */}
    <Kinds key={manual.tabIndex.value} kinds={manual.shown.value} />
  </main>
);

function Results({ manual }: Props) {
  const kinds = manual.searchResults.value;
  return (
    <main class={css.results}>
      <p role="status">{translateWithParams('devicesMatching', { count: kinds.length })}</p>
      {kinds.length ? <Kinds kinds={kinds} /> : <p class={css.none}>—&ensp;{translate('noRelatedDevice')}&ensp;—</p>}
    </main>
  );
}

const Kinds = ({ kinds }: { kinds: readonly Choice[] }) => (
  <ul class={css.kinds}>
    {kinds.map(({ name, icon, jumpToBind }) => (
      <li key={name}>
        <button type="button" onClick={jumpToBind} disabled={!jumpToBind}>
          <DevicePicture icon={icon} />
          <span>
            {shownName(name)}
            {!jumpToBind && <small>{translate('scaleUnreadable')}</small>}
          </span>
        </button>
      </li>
    ))}
  </ul>
);
