import { dp } from './dp';
import css from './tinted_icon.module.css';

interface Props {
  /** A file of `assets/svg/`, without its ending. */
  name: string;
  /** Design pixels, or any CSS length. */
  size?: number | string;
  class?: string;
}

/** An icon in the colour of the text around it. For its own colours show the file in an `<img>`. */
export const TintedIcon = ({ name, size = 60, class: more = '' }: Props) => {
  const side = typeof size === 'number' ? dp(size) : size;
  return (
    <span
      class={`${css.icon} ${more}`}
      style={{ '--icon': `url(/assets/svg/${name}.svg)`, width: side, height: side }}
    />
  );
};
