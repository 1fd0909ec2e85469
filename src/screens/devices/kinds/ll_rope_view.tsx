import type { LLRopeController } from '../../../devices/kinds/ll_rope_controller';
import { translate } from '../../../l10n/translate';
import { CountdownPage } from '../parts/countdown_page';
import { ThreeDataRow2View } from '../parts/data_tiles';

export function LLRopeView({ device }: { device: LLRopeController }) {
  const { speed, currentJumps, maxJumps, trips } = device.state.value;
  const unit = translate('timesUnit');
  return (
    <CountdownPage device={device} speed={String(speed)}>
      <ThreeDataRow2View
        items={[
          { value: String(currentJumps), unit, label: translate('currentJump') },
          { value: String(maxJumps), unit, label: translate('maximumLinkJump') },
          { value: String(trips), unit, label: translate('tripRopes') },
        ]}
      />
    </CountdownPage>
  );
}
