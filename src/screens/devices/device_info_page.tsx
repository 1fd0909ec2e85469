import { nameOf } from '../../devices/device_texts';
import { translate } from '../../l10n/translate';
import { KoLoadingView } from '../../ui/ko_loading_view';
import { Middle } from '../shared/page_data_view';
import { SettingItemView } from '../shared/setting_item_view';
import type { DeviceInfoController } from './device_info_controller';
import { DeviceFacts, DeviceRows } from './device_rows';
import { ListFrame } from './list_frame';
import css from './device_info_page.module.css';

export function DeviceInfoPage({ info }: { info: DeviceInfoController }) {
  const device = info.device.value;
  const hasOffer = info.showDot.value;
  if (!device) {
    return (
      <ListFrame title="">
        <Middle>
          <KoLoadingView />
        </Middle>
      </ListFrame>
    );
  }
  return (
    <ListFrame title={nameOf(device)}>
      <img class={css.picture} src={`/${device.localDeviceState.icon}`} alt="" />
      <DeviceRows>
        <SettingItemView title={translate('deviceName')} value={nameOf(device)} onClick={info.rename} />
        <DeviceFacts device={device} />
        <SettingItemView
          title={translate('firmwareVersion')}
          value={device.moduleVersion}
          trailing={hasOffer ? <i class={css.dot} role="img" aria-label={translate('canBeUpgraded')} /> : null}
          {...(hasOffer && { onClick: info.openOTA })}
        />
        <SettingItemView title={translate('unbind')} onClick={info.unbind} />
        {info.isSmartBike.value && <SettingItemView title={translate('factoryReset')} onClick={info.factoryReset} />}
      </DeviceRows>
    </ListFrame>
  );
}
