import { dp } from './dp';
import css from './tinted_icon.module.css';

interface Props {
  /** A file of `assets/svg/`, without its ending. */
  name: string;
  /** Design pixels. */
  size?: number;
  class?: string;
}

/** An icon in the colour of the text around it. For its own colours show the file in an `<img>`. */
export const TintedIcon = ({ name, size = 60, class: more = '' }: Props) => (
  <span
    class={`${css.icon} ${more}`}
    style={{ '--icon': `url(/assets/svg/${name}.svg)`, width: dp(size), height: dp(size) }}
  />
);
