import type { KTB28Controller } from '../../../devices/kinds/ktb28_controller';
import { translate } from '../../../l10n/translate';
import { DeviceActionRow, StatisticsAction } from '../parts/device_action_tile';
import { DeviceBottomBar } from '../parts/device_bottom_bar';
import { DeviceDetailShell } from '../parts/device_detail_shell';
import { WorkoutMetricPanel } from '../parts/workout_metric_panel';

export function KTB28View({ device }: { device: KTB28Controller }) {
  const { workState } = device.state.value;
  return (
    <DeviceDetailShell
      device={device}
      metricPanel={
        <WorkoutMetricPanel
          device={device}
          battery={-1} // It never tells.
          speed={String(device.averageSpeed)}
        />
      }
      actions={
        <DeviceActionRow>
          <StatisticsAction deviceCategory={device.deviceModel.value.deviceCategory} />
        </DeviceActionRow>
      }
      bottomBar={
        <DeviceBottomBar device={device}>
          <p>{translate(workState === 'ON' ? 'inMotion' : 'takingARest')}</p>
        </DeviceBottomBar>
      }
    />
  );
}
