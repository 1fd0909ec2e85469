import type { HoopController } from '../../../devices/kinds/hoop_controller';
import { translate } from '../../../l10n/translate';
import { CountdownPage } from '../parts/countdown_page';
import { ThreeDataRow2View } from '../parts/data_tiles';

export function HoopView({ device }: { device: HoopController }) {
  const { averageSpeed, maxTurns, maxSpeed, interruptCount } = device.state.value;
  const unit = translate('timesUnit');
  return (
    <CountdownPage device={device} speed={averageSpeed.toFixed(2)} speedUnit="m/s">
      <ThreeDataRow2View
        items={[
          { value: String(maxTurns), unit, label: translate('mostTurnsInARow') },
          { value: maxSpeed.toFixed(2), unit: 'm/s', label: translate('maxSpeed') },
          { value: String(interruptCount), unit, label: translate('interruptions') },
        ]}
      />
    </CountdownPage>
  );
}
