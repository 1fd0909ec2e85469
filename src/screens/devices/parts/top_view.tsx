import type { BaseDeiviceController } from '../../../devices/base_deivice_controller';
import { PictureButtons } from './picture_buttons';
import css from './top_view.module.css';

/** The device's picture, with music and sound at its sides */
export function TopView({ device }: { device: BaseDeiviceController }) {
  const { deviceCategory, localDeviceState } = device.deviceModel.value;
  return (
    <div class={css.view}>
      <img src={`/${localDeviceState.icon}`} alt="" />
      <div class={css.buttons}>
        <PictureButtons deviceCategory={deviceCategory} />
      </div>
    </div>
  );
}
