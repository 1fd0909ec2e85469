import type { ComponentChildren } from 'preact';
import { dp } from '../../../ui/dp';
import css from './device_glass_panel.module.css';

interface Props {
  children: ComponentChildren;
  /** Design pixels between edge and content: above and below, then at the sides */
  insets?: readonly [number, number];
  /** Real pixels */
  blurSigma?: number;
  fillOpacity?: number;
}

/** Frosted glass, through which the picture of the device shines */
export const DeviceGlassPanel = ({ children, insets = [0, 0], blurSigma = 18, fillOpacity = 0.5 }: Props) => (
  <div
    class={css.panel}
    style={{ '--insets': insets.map(dp).join(' '), '--blur': `${blurSigma}px`, '--fill': fillOpacity }}
  >
    {children}
  </div>
);
