import { vobModes, type VOBController } from '../../../devices/kinds/vob_controller';
import { translate, translateWithParams } from '../../../l10n/translate';
import { BottomState0View } from '../parts/bottom_state0_view';
import { StatisticsTile, StatusCard } from '../parts/countdown_tiles';
import { CustomBleCard } from '../parts/custom_ble_card';
import { DevicePage, WholeRow } from '../parts/device_page';
import { ItemBlueData2View } from '../parts/item_blue_data2_view';
import { SwitchPopupMenuView } from '../parts/switch_popup_menu_view';

/** Of the rope-skipping machine */
export function VOBView({ device }: { device: VOBController }) {
  const { count, speed, gear, mode, workState } = device.state.value;
  const isConnected = device.deviceState.value === 'SERVICE_DISCOVERED';
  const modes = vobModes.map(({ label }) => translate(label));
  const modeIndex = vobModes.findIndex((one) => one.mode === mode);
  return (
    <DevicePage
      device={device}
      bottom={<BottomState0View device={device} workState={workState} onWorkStateChange={device.ask} />}
    >
      <StatusCard device={device} />
      <CustomBleCard
        icon="total_sports_numbers"
        value={String(count)}
        unit={translate('times')}
        caption={translate('totalHops')}
      />
      <CustomBleCard
        icon="average_duration"
        value={String(speed)}
        unit={translate('repsPerMinute')}
        caption={translate('meanVelocity')}
      />
      <CustomBleCard icon="calories" value={device.kcal.toFixed(2)} unit="kcal" caption={translate('calorie')} />
      <ItemBlueData2View
        icon="sports_numbers"
        title={translate('speedControl')}
        subtitle={translateWithParams('machineGear', { gear: gear || '--' })}
        enabled={isConnected}
        dimWhenDisabled
        onTap={device.chooseGear}
      />
      <SwitchPopupMenuView
        items={modes}
        index={modeIndex}
        enabled={isConnected}
        onSelected={(chosen) => device.chooseMode(vobModes[chosen]!.mode)}
      >
        <ItemBlueData2View icon="switching_mode" title={translate('modeSwitching')} subtitle={modes[modeIndex]} />
      </SwitchPopupMenuView>
      <WholeRow>
        <StatisticsTile device={device} />
      </WholeRow>
    </DevicePage>
  );
}
