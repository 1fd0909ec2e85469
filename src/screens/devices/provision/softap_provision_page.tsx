import { shownName } from '../../../devices/device_texts';
import { translate, translateWithParams, type MessageKey } from '../../../l10n/translate';
import { KButton } from '../../../ui/ko_button';
import { KoLoadingView } from '../../../ui/ko_loading_view';
import { BottomBar } from '../../shared/bottom_bar';
import { ListFrame } from '../list_frame';
import { CredentialsBody } from './credentials_body';
import { PortalBody } from './portal_body';
import { hotspot, type SoftApPhase, type SoftApProvisionController } from './softap_provision_controller';
import { ErrorLine, Tip } from './tip';
import css from './softap_provision_page.module.css';

interface Props {
  provision: SoftApProvisionController;
}

const buttonTexts: Record<SoftApPhase, MessageKey> = {
  credentials: 'softApCredsNext',
  guide: 'softApOpenWifiSettings',
  portal: 'softApConnect',
  done: 'softApFinish',
};

const bodies = { credentials: CredentialsBody, guide: GuideBody, portal: PortalBody, done: DoneBody };

export function SoftApProvisionPage({ provision }: Props) {
  const Body = bodies[provision.phase.value];
  return (
    <div class={css.page}>
      <ListFrame title={translate('wifiProvisionTitle')}>
        <h2 class={css.device}>{shownName(provision.deviceName)}</h2>
        <Body provision={provision} />
      </ListFrame>
      {provision.busy.value && (
        <div class={css.busy}>
          <KoLoadingView size={132.9} />
        </div>
      )}
      <PrimaryButton provision={provision} />
    </div>
  );
}

function PrimaryButton({ provision }: Props) {
  const phase = provision.phase.value;
  const [isReady, act] = {
    credentials: [provision.canConfirmCredentials.value, provision.confirmCredentials] as const,
    guide: [!provision.isConfigured.value, provision.openWifiSettings] as const,
    portal: [provision.chosenSsid.value !== '', provision.submit] as const,
    done: [true, provision.finish] as const,
  }[phase];
  return (
    <BottomBar>
      <KButton.nomal height={126} radius={63} disabled={!isReady || provision.busy.value} onClick={act}>
        {translate(buttonTexts[phase])}
      </KButton.nomal>
    </BottomBar>
  );
}

function GuideBody({ provision }: Props) {
  const ssid = provision.ssid.value.trim();
  return (
    <>
      {provision.isConfigured.value && (
        <>
          <Tip>{translateWithParams('softApReprovisionTip', hotspot)}</Tip>
          <KButton.outlined
            height={126}
            radius={63}
            disabled={provision.busy}
            onClick={provision.clearWifiForReprovision}
          >
            {translate('softApClearWifiAction')}
          </KButton.outlined>
        </>
      )}
      {ssid && (
        <div class={css.heading}>
          <b>{translateWithParams('softApPreparedWifi', { ssid })}</b>
          <button type="button" disabled={provision.busy} onClick={provision.editCredentials}>
            {translate('softApEditCreds')}
          </button>
        </div>
      )}
      <Tip>{translateWithParams('softApGuideTip', hotspot)}</Tip>
      {provision.watching.value && (
        <p class={css.watching} role="status">
          {translate('softApDetectingPortal')}
        </p>
      )}
      <ErrorLine provision={provision} />
      {provision.watching.value && provision.portalAddress && (
        <a class={css.link} href={provision.portalAddress} target="_blank" rel="noreferrer">
          {translate('softApOpenPortal')}
        </a>
      )}
    </>
  );
}

function DoneBody() {
  return <Tip>{translate('softApDoneTip')}</Tip>;
}
