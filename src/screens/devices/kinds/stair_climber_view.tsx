import type { StairClimberController } from '../../../devices/kinds/stair_climber_controller';
import { translate } from '../../../l10n/translate';
import { CountdownPage } from '../parts/countdown_page';

export const StairClimberView = ({ device }: { device: StairClimberController }) => (
  <CountdownPage
    device={device}
    unit={translate('stepsUnit')}
    speedUnit={translate('stepsPerMinute')}
    kcal={device.kcalStr}
  />
);
