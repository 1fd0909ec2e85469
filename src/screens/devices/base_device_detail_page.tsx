import type { ComponentChildren } from 'preact';
import { useContext } from 'preact/hooks';
import { translate } from '../../l10n/translate';
import { CustomAppBar } from '../../ui/custom_app_bar';
import { KoLoadingView } from '../../ui/ko_loading_view';
import { Surroundings } from '../../ui/surroundings';
import { TintedIcon } from '../../ui/tinted_icon';
import type { BaseDeviceDetailController } from './base_device_detail_controller';
import css from './base_device_detail_page.module.css';

interface Props {
  detail: BaseDeviceDetailController;
  /** Before the button with the three dots: the bike's Wi-Fi */
  action?: ComponentChildren;
  /** The device's own page */
  children: ComponentChildren;
}

export function BaseDeviceDetailPage({ detail, action, children }: Props) {
  const { navigator } = useContext(Surroundings);
  const device = detail.device.value;
  const more = device && (
    <button
      type="button"
      class={css.more}
      aria-label={translate('deviceInformation')}
      onClick={() => navigator.push('/device_info', { id: device.deviceModel.peek().id })}
    >
      <TintedIcon name="ui_more" />
    </button>
  );
  return (
    <div class={css.page}>
      <CustomAppBar title={detail.title} actions={action} trailing={more} />
      {device ? (
        <main class={css.device}>{children}</main>
      ) : (
        <div class={css.loading}>
          <KoLoadingView />
        </div>
      )}
    </div>
  );
}
