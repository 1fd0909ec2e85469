import { bodyScale } from '../../../devices/catalogue';
import { shownName } from '../../../devices/device_texts';
import { shownWeight } from '../../../devices/weight_kg';
import { translate } from '../../../l10n/translate';
import { KButton } from '../../../ui/ko_button';
import { ListFrame } from '../list_frame';
import type { WeightBindController } from './weight_bind_controller';
import css from './weight_bind_page.module.css';

export function WeightBindPage({ scale }: { scale: WeightBindController }) {
  const reading = scale.weightData.value;
  return (
    <ListFrame title={shownName(bodyScale)}>
      {reading.weight ? (
        <div class={css.scale}>
          <div class={css.picture}>
            <img src="/assets/img/icon_weight_found.png" alt="" />
            <output>{shownWeight(reading)}</output>
          </div>
          <p>{translate('scaleFound')}</p>
          <div class={css.buttons}>
            <KButton.outlined height={126} radius={63} onClick={scale.searchAgain}>
              {translate('searchScaleAgain')}
            </KButton.outlined>
            <KButton.nomal height={126} radius={63} busy={scale.binding.isBusy} onClick={scale.bind}>
              {translate('confirmBinding')}
            </KButton.nomal>
          </div>
        </div>
      ) : (
        <div class={css.scale}>
          <div class={css.picture}>
            <img src="/assets/img/icon_bound_img.png" alt="" />
          </div>
          <p role="status">{translate('tapOnScale')}</p>
        </div>
      )}
    </ListFrame>
  );
}
