import type { DeviceModel } from '../../../backend/device_model';
import { nameOf } from '../../../devices/device_texts';
import { translate } from '../../../l10n/translate';
import type { Route } from '../../../platform/navigator';
import { CustomAppBar } from '../../../ui/custom_app_bar';
import { KButton } from '../../../ui/ko_button';
import { CardButton, WhiteCard } from '../../shared/cards';
import { DevicePicture } from '../device_card';
import { BindSheetScaffold } from './bind_sheet_scaffold';
import { BindSteps } from './bind_steps';
import type { NewCommonBindController } from './new_common_bind_controller';
import css from './new_common_bind_page.module.css';

interface Props {
  search: NewCommonBindController;
}

export const NewCommonBindPage = ({ route, search }: Props & { route: Route }) => (
  <BindSheetScaffold route={route}>
    <DeviceSearch title={translate('addDevice')} search={search} />
  </BindSheetScaffold>
);

/** Looks for devices, and shows those that are there to be bound. */
export const DeviceSearch = ({ title, search }: Props & { title: string }) => (
  <div class={css.page}>
    <CustomAppBar title={title} />
    <main class={css.search}>
      <BindSteps current={search.step.value} />
      <ScanRings search={search} />
      <div role="status">
        <h2>{search.scanTitle}</h2>
        <p>{search.scanContent}</p>
        {!search.foundDevices.value.length && (
          <p class={css.advice} data-scanning={search.isScanning}>
            {translate('closeAppElsewhere')}
          </p>
        )}
      </div>
      <FoundDevices search={search} />
      <div class={css.buttons}>
        {!search.isScanning.value && (
          <>
            <KButton.nomal height={112} radius={56} onClick={search.toManualScan}>
              {translate('manualAddDevice')}
            </KButton.nomal>
            <KButton.nomal height={112} radius={56} onClick={search.start}>
              {translate('startScan')}
            </KButton.nomal>
          </>
        )}
      </div>
    </main>
  </div>
);

const ScanRings = ({ search }: Props) => (
  <div class={css.rings} data-scanning={search.isScanning} aria-hidden>
    <i />
    <i />
    <i />
    <i />
  </div>
);

const FoundDevices = ({ search }: Props) => (
  <ul class={css.found}>
    {search.foundDevices.value.map((device) => (
      <li key={device.address}>
        <FoundDevice device={device} search={search} />
      </li>
    ))}
  </ul>
);

function FoundDevice({ device, search }: Props & { device: DeviceModel }) {
  const name = nameOf(device);
  return (
    <WhiteCard class={css.device}>
      <DevicePicture icon={device.localDeviceState.icon} />
      <p>
        <b>{name}</b>
        <small>{device.address || '—'}</small>
      </p>
      <CardButton
        class={css.bind}
        aria-label={`${translate('bind')} ${name}`}
        disabled={search.isBinding}
        onClick={() => search.bind(device)}
      >
        {translate('bind')}
      </CardButton>
    </WhiteCard>
  );
}
