import type { WheelController } from '../../../devices/kinds/wheel_controller';
import { translate } from '../../../l10n/translate';
import { BlueStatusView } from '../parts/blue_status_view';
import { BottomState0View } from '../parts/bottom_state0_view';
import { DataContainerView } from '../parts/data_tiles';
import { DevicePage, WholeRow } from '../parts/device_page';
import { StatisticsButton } from '../parts/statistics_button';
import { VideoListView } from '../parts/video_list_view';

/** Of the ab roller */
export function WheelView({ device }: { device: WheelController }) {
  const { count, battery, workState } = device.state.value;
  return (
    <DevicePage
      device={device}
      videos={<VideoListView deviceCategory={device.deviceModel.value.deviceCategory} />}
      bottom={<BottomState0View device={device} workState={workState} onWorkStateChange={device.ask} />}
    >
      <BlueStatusView
        deviceState={device.deviceState.value}
        battery={battery}
        title={device.timeStr}
        subtitle={device.topStateStr}
      />
      <DataContainerView label={translate('totalHops')} value={String(count)} unit={translate('times')} />
      <DataContainerView label={translate('calorie')} value={device.kcal.toFixed(2)} unit="kcal" />
      <WholeRow>
        <StatisticsButton device={device} />
      </WholeRow>
    </DevicePage>
  );
}
