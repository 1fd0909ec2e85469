import { KoCard } from '../../../ui/ko_card';
import { TintedIcon } from '../../../ui/tinted_icon';
import css from './item_blue_data2_view.module.css';

interface Props {
  icon: string;
  title: string;
  subtitle?: string;
  /** Without one the tile is the face of something else that takes the taps. */
  onTap?: () => void;
  enabled?: boolean;
  dimWhenDisabled?: boolean;
}

/** A small tile that leads somewhere */
export function ItemBlueData2View({ icon, title, subtitle, onTap, enabled = true, dimWhenDisabled }: Props) {
  const face = (
    <KoCard.nomal2 class={`${css.tile} ${dimWhenDisabled && !enabled ? css.dimmed : ''}`}>
      <span class={css.texts}>
        <b>{title}</b>
        {subtitle && <span class={css.subtitle}>{subtitle}</span>}
      </span>
      <TintedIcon name={icon} size={40} />
    </KoCard.nomal2>
  );
  if (!onTap) return face;
  return (
    <button type="button" class={css.button} disabled={!enabled} onClick={onTap}>
      {face}
    </button>
  );
}
