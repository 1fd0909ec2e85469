import { shownName } from '../../devices/device_texts';
import { locale, translate } from '../../l10n/translate';
import { dp } from '../../ui/dp';
import { ProgressRing } from '../../ui/progress_ring';
import { WhiteCard } from '../shared/cards';
import { ListFrame } from './list_frame';
import type { OTAController } from './ota_controller';
import { DeviceBottomBar } from './parts/device_bottom_bar';
import css from './ota_page.module.css';

const buttonTexts = { DEFALT: 'updateNow', UPDATING: 'updating', FINSHED: 'updateCompleted' } as const;

interface Props {
  ota: OTAController;
  /** False where nothing may replace firmware, as in browsers */
  canUpdate: boolean;
}

export const OTAPage = ({ ota, canUpdate }: Props) => (
  <div class={css.page}>
    <ListFrame title={translate('firmwareUpgrade')}>
      <p class={css.note}>
        <img src="/assets/img/tip.png" alt="" />
        {translate(canUpdate ? 'ensureConnectStatus' : 'firmwareUnchangeable')}
      </p>
      <Ring ota={ota} />
      <Versions ota={ota} />
    </ListFrame>
    {canUpdate && (
      <DeviceBottomBar device={ota.device}>
        <button type="button" disabled={ota.otaState.value !== 'DEFALT'} onClick={ota.startUpdate}>
          {translate(buttonTexts[ota.otaState.value])}
        </button>
      </DeviceBottomBar>
    )}
  </div>
);

/** Alone, because it is drawn anew with every block. */
const Ring = ({ ota }: Pick<Props, 'ota'>) => (
  <figure class={css.figure}>
    <div
      class={css.ring}
      role="progressbar"
      aria-label={translate('firmwareUpgrade')}
      aria-valuenow={Math.round(ota.progress.value * 100)}
    >
      <ProgressRing
        progress={ota.progress.value}
        strokeWidth={dp(42)}
        backgroundColor="var(--hairline)"
        progressColor="conic-gradient(from -6deg, var(--line0), var(--main-color))"
      >
        <img src="/assets/img/update.png" alt="" />
      </ProgressRing>
    </div>
    <figcaption>{translate('otaUpgrade')}</figcaption>
  </figure>
);

function Versions({ ota }: Pick<Props, 'ota'>) {
  const { versionCode, upgradeZh, upgradeEn } = ota.otaData;
  const { moduleVersion, deviceCategory } = ota.device.deviceModel.value;
  return (
    <>
      <WhiteCard class={css.version}>
        <h2 data-new>{translate('newVersion')}</h2>
        <b>v{versionCode}</b>
        <p>{(locale.value === 'en' && upgradeEn) || upgradeZh}</p>
      </WhiteCard>
      <WhiteCard class={css.version}>
        <h2>{translate('localVersion')}</h2>
        <b>{moduleVersion && `v${moduleVersion}`}</b>
        <p>{shownName(deviceCategory)}</p>
      </WhiteCard>
    </>
  );
}
