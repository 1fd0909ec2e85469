import type { ComponentChildren } from 'preact';
import type { CountdownController, CountdownState } from '../../../devices/countdown_controller';
import { translate } from '../../../l10n/translate';
import { BottomState0View } from './bottom_state0_view';
import { CountCard, ModeMenu, StatisticsTile, StatusCard } from './countdown_tiles';
import { CustomBleCard } from './custom_ble_card';
import { DevicePage } from './device_page';

interface Props {
  device: CountdownController<CountdownState>;
  /** Of what is counted: usually repetitions */
  unit?: string;
  /** What the third card says of the speed: usually how often a minute */
  speed?: string;
  speedUnit?: string;
  kcal?: string;
  /** More figures, above the last row */
  children?: ComponentChildren;
  modeMenu?: ComponentChildren;
  showPause?: boolean;
}

/** The page of devices that count, and can count down: each adds what only it knows. */
export const CountdownPage = ({
  device,
  unit,
  speed = device.averageSpeed.toFixed(0),
  speedUnit = translate('repsPerMinute'),
  kcal = device.kcal.toFixed(2),
  children,
  modeMenu = <ModeMenu device={device} />,
  showPause,
}: Props) => (
  <DevicePage
    device={device}
    bottom={
      <BottomState0View
        device={device}
        workState={device.state.value.workState}
        onWorkStateChange={device.ask}
        showPause={showPause}
      />
    }
  >
    <StatusCard device={device} />
    <CountCard device={device} unit={unit} />
    <CustomBleCard icon="average_duration" value={speed} unit={speedUnit} caption={translate('meanVelocity')} />
    <CustomBleCard icon="calories" value={kcal} unit="kcal" caption={translate('calorie')} />
    {children}
    <StatisticsTile device={device} />
    {modeMenu}
  </DevicePage>
);
