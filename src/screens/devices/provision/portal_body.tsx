import { translate, translateWithParams } from '../../../l10n/translate';
import { TintedIcon } from '../../../ui/tinted_icon';
import { NetworkTile } from './network_tile';
import type { SoftApProvisionController } from './softap_provision_controller';
import { ErrorLine, Tip } from './tip';
import { PasswordField } from './wifi_field';
import css from './softap_provision_page.module.css';

interface Props {
  provision: SoftApProvisionController;
}

/** What the bike itself sees, after it couldn't join the first choice */
export function PortalBody({ provision }: Props) {
  const { portalAps, portalSupports5g } = provision.portal;
  const ssid = provision.chosenSsid.value;
  return (
    <>
      <Tip>{translate('softApPortalFallbackTip')}</Tip>
      <SavedNetworks provision={provision} />
      <div class={css.heading}>
        <b>{translate(portalSupports5g.value ? 'softApSelectWifi' : 'softApSelectWifi24g')}</b>
      </div>
      {portalAps.value.map((network) => (
        <NetworkTile
          key={`${network.ssid} ${network.channel}`}
          network={network}
          provision={provision}
          isSelected={network.ssid === ssid}
        />
      ))}
      {!portalAps.value.length && <Tip>{translate('softApEmptyApList')}</Tip>}
      <p class={css.caption}>
        {ssid ? translateWithParams('softApSelectedSsid', { ssid }) : translate('softApNoSsid')}
      </p>
      <PasswordField provision={provision} onEnter={provision.submit} />
      <ErrorLine provision={provision} />
      <button type="button" class={css.link} disabled={provision.busy} onClick={provision.rescan}>
        {translate('softApRescan')}
      </button>
    </>
  );
}

function SavedNetworks({ provision }: Props) {
  const saved = provision.portal.savedSsids.value;
  if (!saved.length) return null;
  return (
    <>
      <div class={css.heading}>
        <b>{translate('softApSavedWifi')}</b>
      </div>
      <ul class={css.saved}>
        {saved.map((ssid, index) => (
          <li key={ssid}>
            <span>
              {ssid}
              {index === 0 && ` (${translate('softApDefaultNetwork')})`}
            </span>
            {index > 0 && (
              <IconButton
                icon="ui_up"
                label={translate('softApSetDefault')}
                provision={provision}
                onTap={() => provision.setDefaultSaved(index)}
              />
            )}
            <IconButton
              icon="ui_close"
              label={translate('softApDeleteSaved')}
              provision={provision}
              onTap={() => provision.deleteSaved(index)}
            />
          </li>
        ))}
      </ul>
    </>
  );
}

const IconButton = ({ icon, label, provision, onTap }: Props & { icon: string; label: string; onTap: () => void }) => (
  <button type="button" title={label} aria-label={label} disabled={provision.busy} onClick={onTap}>
    <TintedIcon name={icon} size={54} />
  </button>
);
