import type { SoftApWifiNetwork } from '../../../devices/softap_wifi_network';
import { translate } from '../../../l10n/translate';
import { TintedIcon } from '../../../ui/tinted_icon';
import type { SoftApProvisionController } from './softap_provision_controller';
import css from './network_tile.module.css';

interface Props {
  network: SoftApWifiNetwork;
  provision: SoftApProvisionController;
  isSelected: boolean;
}

/** A Wi-Fi to choose */
export function NetworkTile({ network, provision, isSelected }: Props) {
  const { ssid, rssi, authmode } = network;
  return (
    <button
      type="button"
      class={css.tile}
      aria-pressed={isSelected}
      disabled={provision.busy}
      onClick={() => provision.selectPhoneAp(network)}
    >
      <span class={css.name}>
        {ssid}
        {ssid === provision.phoneCurrentSsid.value && provision.phase.value === 'credentials' && (
          <small>{translate('softApCurrentWifi')}</small>
        )}
      </span>
      <span class={css.strength}>{rssi} dBm</span>
      <TintedIcon name={authmode === 0 ? 'ui_wifi' : 'ui_lock'} size={48} />
    </button>
  );
}
