import type { ComponentChildren } from 'preact';
import { TintedIcon } from '../../ui/tinted_icon';
import { CardButton, WhiteCard } from '../shared/cards';
import css from './row_card.module.css';

interface Props {
  leading: ComponentChildren;
  title: string;
  badge: string;
  highlighted?: boolean;
  subtitle: string;
  onTap: () => void;
}

/** Leads to a page of its own and says what is new there. */
export const RowCard = ({ leading, title, badge, highlighted = false, subtitle, onTap }: Props) => (
  <WhiteCard class={css.row}>
    <span class={css.leading} aria-hidden="true">
      {leading}
    </span>
    <div class={css.texts}>
      <div class={css.title}>
        <CardButton class={css.name} onClick={onTap}>
          {title}
        </CardButton>
        <span class={css.badge} data-highlighted={highlighted}>
          {badge}
        </span>
      </div>
      <p>{subtitle}</p>
    </div>
    <span class={css.disc}>
      <TintedIcon name="ui_forward" size={40} />
    </span>
  </WhiteCard>
);
