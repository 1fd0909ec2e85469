import type { HTMLAttributes } from 'preact';
import css from './ko_card.module.css';

const card = (shadow: string | undefined) => (attributes: HTMLAttributes<HTMLDivElement>) => (
  <div {...attributes} class={`${css.card} ${shadow} ${attributes.class ?? ''}`} />
);

/** White cards; the second one's shadow is the darker. */
export const KoCard = { nomal1: card(css.nomal1), nomal2: card(css.nomal2) };
