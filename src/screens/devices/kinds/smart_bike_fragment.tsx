import { getBottomStringByDeviceState } from '../../../devices/device_texts';
import type { SmartBikeController } from '../../../devices/kinds/smart_bike_controller';
import { translate } from '../../../l10n/translate';
import { Battery2View } from '../parts/battery2_view';
import { StatisticsTile } from '../parts/countdown_tiles';
import { CustomBleCard } from '../parts/custom_ble_card';
import { DeviceBottomBar, PaleButton } from '../parts/device_bottom_bar';
import { DevicePage } from '../parts/device_page';
import { ItemBlueData2View } from '../parts/item_blue_data2_view';

export const SmartBikeFragment = ({ device }: { device: SmartBikeController }) => (
  <DevicePage
    device={device}
    bottom={
      <DeviceBottomBar device={device}>
        <PaleButton onClick={() => device.giveUp()}>{translate('disconnectDevice')}</PaleButton>
      </DeviceBottomBar>
    }
  >
    <StatusCard device={device} />
    {figuresOf(device).map((figure) => (
      <CustomBleCard key={figure.icon} {...figure} />
    ))}
    <ItemBlueData2View
      icon="function_key"
      title={translate('networkStatus')}
      subtitle={device.wifiStatusLabel.value}
      onTap={device.openSoftAp}
    />
    <StatisticsTile device={device} />
  </DevicePage>
);

const figuresOf = (bike: SmartBikeController) => [
  { icon: 'average_duration', value: bike.speedLabel, unit: 'km/h', caption: translate('realTimesSpeed') },
  { icon: 'total_sports_numbers', value: bike.powerLabel, unit: 'W', caption: translate('realTimePower') },
  { icon: 'calories', value: bike.caloriesLabel, unit: translate('kcal'), caption: translate('calorie') },
  { icon: 'sports_numbers', value: bike.distanceKmLabel, unit: 'km', caption: translate('ridingDistance') },
  {
    icon: 'switching_mode',
    value: bike.levelLabel,
    unit: translate('levelUnit'),
    caption: translate('resistanceLevel'),
  },
];

function StatusCard({ device }: { device: SmartBikeController }) {
  const deviceState = device.deviceState.value;
  const title = getBottomStringByDeviceState(deviceState);
  if (deviceState !== 'SERVICE_DISCOVERED') {
    return <CustomBleCard title={title} icon="sports_duration" deviceState={deviceState} />;
  }
  return (
    <CustomBleCard
      title={title}
      icon="sports_duration"
      line1={device.timeLabel}
      line2={translate('exerciseTime')}
      trailing={<Battery2View battery={device.battery.value} />}
      trailingText={device.batteryLabel}
      deviceState={deviceState}
    />
  );
}
