import { translate } from '../../l10n/translate';
import { TintedIcon } from '../../ui/tinted_icon';
import css from './leaderboard_entry.module.css';

/**
 * The pill is drawn in its calm and in its bright colours, which fade into each other: that costs no repainting. The button
 * around it stands still, so that it can be hit.
 */
export const LeaderboardEntry = ({ onTap }: { onTap: () => void }) => (
  <button type="button" class={css.entry} onClick={onTap}>
    <span class={css.pill}>
      <Face class={css.calm} />
      <span class={css.bright} aria-hidden>
        <Face class={css.face} />
      </span>
      <TintedIcon name="ui_sparkle" size={24} class={css.sparkle} />
      <TintedIcon name="ui_star_filled" size={18} class={css.small} />
    </span>
  </button>
);

const Face = ({ class: look }: { class: string | undefined }) => (
  <span class={look}>
    <TintedIcon name="ui_star_filled" size={44} class={css.star} />
    {translate('rankingList')}
  </span>
);
