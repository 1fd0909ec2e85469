import type { ButtonHTMLAttributes, HTMLAttributes } from 'preact';
import css from './cards.module.css';

const card = (look: string | undefined) => (attributes: HTMLAttributes<HTMLDivElement>) => (
  <div {...attributes} class={`${css.card} ${look} ${attributes.class ?? ''}`} />
);

/** White with a hairline around it: courses, reports, plans */
export const WhiteCard = card(css.white);

/** For the one thing that a page is about: today's task, the score, the person */
export const DarkCard = card(css.dark);

/**
 * The text that names a card, as a button that is pressed wherever the card is tapped. Other buttons on the card keep
 * their own taps.
 */
export const CardButton = (attributes: ButtonHTMLAttributes) => (
  <button type="button" {...attributes} class={`${css.button} ${attributes.class ?? ''}`} />
);
