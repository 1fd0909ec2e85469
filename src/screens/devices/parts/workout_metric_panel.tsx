import type { WorkoutController, WorkoutState } from '../../../devices/workout_controller';
import { format } from '../../../l10n/ko_date_time_util';
import { translate } from '../../../l10n/translate';
import { DeviceMetricPanel } from './device_metric_panel';

interface Props {
  device: WorkoutController<WorkoutState>;
  /** Percent; 254 and 255 while charging, -1 when unknown */
  battery: number;
  /** Repetitions a minute */
  speed: string;
}

/** Of machines on which one repeats a move */
export function WorkoutMetricPanel({ device, battery, speed }: Props) {
  const { count, time } = device.state.value;
  return (
    <DeviceMetricPanel
      device={device}
      battery={battery}
      primary={{ label: translate('totalHops'), value: String(count), unit: translate('times') }}
      secondary={[
        { label: translate('runningTime'), value: format(time) },
        { label: translate('meanVelocity'), value: speed, unit: translate('repsPerMinute') },
        { label: translate('calorie'), value: device.kcal.toFixed(2), unit: 'kcal' },
      ]}
    />
  );
}
