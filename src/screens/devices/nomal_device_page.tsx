import { shownName } from '../../devices/device_texts';
import { translate } from '../../l10n/translate';
import { CustomAppBar } from '../../ui/custom_app_bar';
import { TintedIcon } from '../../ui/tinted_icon';
import type { NomalDeviceController } from './nomal_device_controller';
import { StatisticsAction } from './parts/device_action_tile';
import { GlassPage } from './parts/device_detail_shell';
import { DeviceGlassPanel } from './parts/device_glass_panel';
import { NewVideoListView } from './parts/new_video_list_view';
import { SwitchPopupMenuView } from './parts/switch_popup_menu_view';
import css from './nomal_device_page.module.css';

/** Equipment without electronics: its picture, how much was done with it, and what can be done */
export const NomalDevicePage = ({ nomal }: { nomal: NomalDeviceController }) => (
  <div class={css.page}>
    <CustomAppBar title={shownName(nomal.device.deviceCategory)} trailing={<Menu nomal={nomal} />} />
    <GlassPage icon={nomal.device.icon}>
      <StatisticsAction deviceCategory={nomal.device.deviceCategory} />
      <div class={css.videos}>
        <DeviceGlassPanel insets={[24, 0]} fillOpacity={0.48}>
          <NewVideoListView deviceCategory={nomal.deviceCategory} />
        </DeviceGlassPanel>
      </div>
    </GlassPage>
  </div>
);

const Menu = ({ nomal }: { nomal: NomalDeviceController }) => (
  <SwitchPopupMenuView items={[translate('unbindNow')]} index={0} enabled opensDown onSelected={nomal.unbind}>
    <span class={css.more} role="img" aria-label={translate('moreChoices')}>
      <TintedIcon name="ui_more" />
    </span>
  </SwitchPopupMenuView>
);
