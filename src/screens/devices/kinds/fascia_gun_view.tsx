import { customMode, type FasciaGunController } from '../../../devices/kinds/fascia_gun_controller';
import { translate, type MessageKey } from '../../../l10n/translate';
import { BlueStatusView } from '../parts/blue_status_view';
import { CardContainerView } from '../parts/card_container_view';
import { DataContainerView, ItemBlueDataView2 } from '../parts/data_tiles';
import { DeviceBottomBar } from '../parts/device_bottom_bar';
import { DevicePage } from '../parts/device_page';
import { StatisticsButton } from '../parts/statistics_button';
import { VideoListView } from '../parts/video_list_view';
import css from './fascia_gun_view.module.css';

/** In the order of their numbers, which follow that of the custom mode */
const programmes: readonly MessageKey[] = [
  'massageThighs',
  'massageCalves',
  'massageGlutes',
  'massageShoulders',
  'massageBack',
  'massageHands',
  'massageMuscles',
  'massageHandsAndFeet',
];

export function FasciaGunView({ device }: { device: FasciaGunController }) {
  const { isWorking, isHotCompress, battery } = device.state.value;
  return (
    <DevicePage
      device={device}
      videos={<VideoListView deviceCategory={device.deviceModel.value.deviceCategory} />}
      bottom={
        <DeviceBottomBar device={device}>
          <button type="button" onClick={device.toggleHotCompress}>
            {translate(isHotCompress ? 'stopHeat' : 'startHeat')}
          </button>
          <button type="button" onClick={device.toggleVibrate}>
            {translate(isWorking ? 'stopVibration' : 'startVibration')}
          </button>
        </DeviceBottomBar>
      }
    >
      <BlueStatusView
        deviceState={device.deviceState.value}
        battery={battery}
        title={device.timeStr}
        subtitle={device.topStateStr}
      />
      <button type="button" class={css.setting} disabled={!isWorking} onClick={device.chooseGear}>
        <DataContainerView label={translate('gear')} value={device.gearStr} unit="" />
      </button>
      <button
        type="button"
        class={css.setting}
        aria-label={translate('customMode')}
        disabled={!isWorking}
        onClick={device.chooseMinutes}
      >
        <CardContainerView height={180}>
          <span class={css.title}>{translate('customMode')}</span>
        </CardContainerView>
      </button>
      <ItemBlueDataView2
        title={translate('heat')}
        trailing={<span class={css.duration}>{device.hotCompressDurationStr}</span>}
      />
      <StatisticsButton device={device} />
      {isWorking && <Programmes device={device} />}
    </DevicePage>
  );
}

const Programmes = ({ device }: { device: FasciaGunController }) => (
  <div class={css.programmes}>
    {programmes.map((name, place) => {
      const mode = customMode + 1 + place;
      const isCurrent = device.state.value.mode === mode;
      return (
        <button key={mode} type="button" aria-pressed={isCurrent} onClick={() => device.switchMode(mode)}>
          <img src={`/assets/img/fascia_gun_mode_${mode}${isCurrent ? '_enable' : ''}.png`} alt="" />
          {translate(name)}
        </button>
      );
    })}
  </div>
);
