import type { KTB28Controller } from '../../../devices/kinds/ktb28_controller';
import { format } from '../../../l10n/ko_date_time_util';
import { translate } from '../../../l10n/translate';
import { DeviceActionRow, StatisticsAction } from '../parts/device_action_tile';
import { DeviceBottomBar } from '../parts/device_bottom_bar';
import { DeviceDetailShell } from '../parts/device_detail_shell';
import { DeviceMetricPanel } from '../parts/device_metric_panel';

export function KTB28View({ device }: { device: KTB28Controller }) {
  const { count, time, workState } = device.state.value;
  return (
    <DeviceDetailShell
      device={device}
      metricPanel={
        <DeviceMetricPanel
          device={device}
          battery={-1} // It never tells.
          primary={{ label: translate('totalHops'), value: String(count), unit: translate('repsUnit') }}
          secondary={[
            { label: translate('runningTime'), value: format(time) },
            {
              label: translate('meanVelocity'),
              value: String(Math.trunc(device.averageSpeed)),
              unit: translate('repsPerMinute'),
            },
            { label: translate('calorie'), value: device.kcal.toFixed(2), unit: 'kcal' },
          ]}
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
