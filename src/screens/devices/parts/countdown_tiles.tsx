import type { ComponentProps } from 'preact';
import { useContext } from 'preact/hooks';
import type { BaseDeiviceController } from '../../../devices/base_deivice_controller';
import { countdownModes, type CountdownController, type CountdownState } from '../../../devices/countdown_controller';
import { batteryStr, getBottomStringByDeviceState } from '../../../devices/device_texts';
import type { SteeredController, SteeredState } from '../../../devices/steered_controller';
import { translate } from '../../../l10n/translate';
import { Surroundings } from '../../../ui/surroundings';
import { Battery2View } from './battery2_view';
import { CustomBleCard } from './custom_ble_card';
import { ItemBlueData2View } from './item_blue_data2_view';
import { SwitchPopupMenuView } from './switch_popup_menu_view';

type Props = { device: CountdownController<CountdownState> };

/** Connection, clock and battery */
export function StatusCard({ device }: { device: SteeredController<SteeredState> }) {
  const deviceState = device.deviceState.value;
  const battery = deviceState === 'SERVICE_DISCOVERED' ? device.state.value.battery : -1;
  return (
    <CustomBleCard
      title={getBottomStringByDeviceState(deviceState)}
      icon="sports_duration"
      line1={device.timeStr}
      line2={device.topStateStr}
      trailing={<Battery2View battery={battery} />}
      trailingText={batteryStr(battery)}
      deviceState={deviceState}
    />
  );
}

export const CountCard = ({ device, unit = translate('times') }: Props & { unit?: string }) => (
  <CustomBleCard icon="total_sports_numbers" value={device.countStr} unit={unit} caption={device.countExplain} />
);

export function StatisticsTile({ device }: { device: BaseDeiviceController }) {
  const { navigator } = useContext(Surroundings);
  const { deviceCategory: deviceType } = device.deviceModel.value;
  return (
    <ItemBlueData2View
      icon="data_statistics"
      title={translate('dataStatistcs')}
      onTap={() => navigator.push('/Statictics', { deviceType })}
    />
  );
}

export const ModeMenu = ({ device }: Props) => (
  <ModeTile
    device={device}
    items={countdownModes.map(({ label }) => translate(label))}
    index={countdownModes.findIndex(({ mode }) => mode === device.state.value.mode)}
    onSelected={(chosen) => device.chooseMode(countdownModes[chosen]!.mode)}
  />
);

type ModeProps = Props & Pick<ComponentProps<typeof SwitchPopupMenuView>, 'items' | 'index' | 'onSelected'>;

/** Only between two workouts */
export const ModeTile = ({ device, items, index, onSelected }: ModeProps) => (
  <SwitchPopupMenuView
    items={items}
    index={index}
    enabled={device.deviceState.value === 'SERVICE_DISCOVERED' && device.state.value.workState === 'STOP'}
    onSelected={onSelected}
  >
    <ItemBlueData2View icon="switching_mode" title={translate('modeSwitching')} subtitle={items[index]} />
  </SwitchPopupMenuView>
);
