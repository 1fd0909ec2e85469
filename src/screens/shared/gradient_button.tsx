import type { ButtonHTMLAttributes } from 'preact';
import css from './gradient_button.module.css';

interface Props extends ButtonHTMLAttributes {
  /** As wide as its text, for a button inside a card. */
  compact?: boolean;
  /** In the colours of courses and plans. */
  warm?: boolean;
}

export const GradientButton = ({ compact, warm, ...attributes }: Props) => (
  <button
    type="button"
    {...attributes}
    class={`${css.button} ${compact ? css.compact : ''} ${warm ? css.warm : ''} ${attributes.class ?? ''}`}
  />
);
