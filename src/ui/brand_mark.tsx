import css from './brand_mark.module.css';

interface Props {
  /** A CSS length. The height follows. */
  width: string;
  colour?: string;
}

/** The maker's mark in one colour. */
export const OmbrelWMark = ({ width, colour = '#ea8c5a' }: Props) => (
  <span class={css.mark} style={{ width, background: colour }} />
);
