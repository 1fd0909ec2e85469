import { useRef } from 'preact/hooks';
import { translate } from '../../../l10n/translate';
import { KoLoadingView } from '../../../ui/ko_loading_view';
import { NetworkTile } from './network_tile';
import type { SoftApProvisionController } from './softap_provision_controller';
import { ErrorLine, Tip } from './tip';
import { PasswordField, WifiField } from './wifi_field';
import css from './softap_provision_page.module.css';

interface Props {
  provision: SoftApProvisionController;
}

/** Which Wi-Fi the bike shall join */
export function CredentialsBody({ provision }: Props) {
  const password = useRef<HTMLInputElement>(null);
  return (
    <>
      <Tip>{translate('softApCredsTip')}</Tip>
      {provision.canScan && <NearbyNetworks provision={provision} />}
      <WifiField
        label={translate('softApWifiSsid')}
        hint={translate('softApWifiSsidHint')}
        value={provision.ssid}
        disabled={provision.busy}
        enterKeyHint="next"
        onEnter={() => password.current!.focus()}
      />
      <PasswordField provision={provision} field={password} onEnter={provision.confirmCredentials} />
      <ErrorLine provision={provision} />
    </>
  );
}

function NearbyNetworks({ provision }: Props) {
  const isScanning = provision.phoneScanning.value;
  const networks = provision.phoneAps.value;
  const ssid = provision.ssid.value.trim();
  return (
    <>
      <div class={css.heading}>
        <b>{translate('softApPhoneScanTitle')}</b>
        <button type="button" disabled={isScanning || provision.busy.value} onClick={provision.scanPhoneWifi}>
          {translate(isScanning ? 'softApPhoneScanning' : 'softApPhoneRescan')}
        </button>
      </div>
      {networks.map((network) => (
        <NetworkTile
          key={`${network.ssid} ${network.channel}`}
          network={network}
          provision={provision}
          isSelected={network.ssid === ssid}
        />
      ))}
      {!networks.length &&
        (isScanning ? (
          <div class={css.loading}>
            <KoLoadingView size={132.9} />
          </div>
        ) : (
          <Tip>{translate('softApPhoneScanEmpty')}</Tip>
        ))}
      <p class={css.caption}>{translate('softApOrEnterManual')}</p>
    </>
  );
}
