import type { ButtonHTMLAttributes, HTMLAttributes } from 'preact';
import css from './bottom_bar.module.css';

/** Stays below what scrolls and holds what the page is there to do. The page's grid gives it the last row. */
export const BottomBar = (attributes: HTMLAttributes<HTMLDivElement>) => (
  <div {...attributes} class={`${css.bar} ${attributes.class ?? ''}`} />
);

/** The whole bar as one button: "Start training" */
export const StartBar = (attributes: ButtonHTMLAttributes) => (
  <button type="button" {...attributes} class={`${css.start} ${attributes.class ?? ''}`} />
);
