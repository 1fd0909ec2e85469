import { translate } from '../../../l10n/translate';
import css from './coach_avatar_badge.module.css';

/** The coach's portrait with her name. `size` is its width in real pixels. */
export const CoachAvatarBadge = ({ size, isActive }: { size: number; isActive: boolean }) => (
  <div class={css.badge}>
    <img
      class={css.portrait}
      data-active={isActive}
      style={{ width: `${size}px` }}
      src="/assets/kb_coach/live_chatbot.webp"
      alt=""
    />
    <span class={css.name}>{translate('coachBadgeName')}</span>
  </div>
);
