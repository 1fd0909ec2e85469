import type { ComponentChildren } from 'preact';
import { dp } from '../../../ui/dp';
import css from './card_container_view.module.css';

/** The flat white card of the oldest pages. `height` in design pixels */
export const CardContainerView = ({ height, children }: { height: number; children: ComponentChildren }) => (
  <div class={css.card} style={{ height: dp(height) }}>
    {children}
  </div>
);
