import type { ButtonHTMLAttributes } from 'preact';
import css from './gradient_button.module.css';

interface Props extends ButtonHTMLAttributes {
  /** As wide as its text, for a button inside a card. */
  compact?: boolean;
}

export const GradientButton = ({ compact, ...attributes }: Props) => (
  <button type="button" {...attributes} class={`${css.button} ${compact ? css.compact : ''}`} />
);
