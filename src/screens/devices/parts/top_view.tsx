import type { BaseDeiviceController } from '../../../devices/base_deivice_controller';
import css from './top_view.module.css';

/** The device's picture */
export const TopView = ({ device }: { device: BaseDeiviceController }) => (
  <div class={css.view}>
    <img src={`/${device.deviceModel.value.localDeviceState.icon}`} alt="" />
  </div>
);
