import type { QX47Controller, QX47Mode } from '../../../devices/kinds/qx47_controller';
import { translate, type MessageKey } from '../../../l10n/translate';
import { BottomState0View } from '../parts/bottom_state0_view';
import { DeviceActionRow, DeviceActionTile, StatisticsAction } from '../parts/device_action_tile';
import { DeviceDetailShell } from '../parts/device_detail_shell';
import { SwitchPopupMenuView } from '../parts/switch_popup_menu_view';
import { WorkoutMetricPanel } from '../parts/workout_metric_panel';

const modes: readonly { mode: QX47Mode; label: MessageKey }[] = [
  { mode: 'FREEDOM', label: 'freedomMode' },
  { mode: 'GROUP', label: 'groupMode' },
];

/** Of the six-in-one ab machine and its five sisters */
export function QX47View({ device }: { device: QX47Controller }) {
  const { battery, workState } = device.state.value;
  return (
    <DeviceDetailShell
      device={device}
      metricPanel={<WorkoutMetricPanel device={device} battery={battery} speed={device.averageSpeed.toFixed(0)} />}
      actions={
        <DeviceActionRow>
          <StatisticsAction deviceCategory={device.deviceModel.value.deviceCategory} />
          <ModeAction device={device} />
        </DeviceActionRow>
      }
      bottomBar={<BottomState0View device={device} workState={workState} onWorkStateChange={device.ask} />}
    />
  );
}

/** Only between two workouts */
function ModeAction({ device }: { device: QX47Controller }) {
  const { mode, workState } = device.state.value;
  const items = modes.map(({ label }) => translate(label));
  const index = modes.findIndex((one) => one.mode === mode);
  return (
    <SwitchPopupMenuView
      items={items}
      index={index}
      enabled={device.deviceState.value === 'SERVICE_DISCOVERED' && workState === 'STOP'}
      onSelected={(chosen) => device.chooseMode(modes[chosen]!.mode)}
    >
      <DeviceActionTile title={translate('modeSwitching')} icon="switching_mode" subtitle={items[index]} />
    </SwitchPopupMenuView>
  );
}
