import { translate, type MessageKey } from '../../l10n/translate';
import { TintedIcon } from '../../ui/tinted_icon';
import type { PosterSharing } from './poster_sharing';
import css from './share_tiles.module.css';

type Ways = Pick<PosterSharing, 'shareToFriend' | 'shareToTimeline'> & Partial<Pick<PosterSharing, 'isSharing'>>;

/** To somebody on WeChat, or to all who follow the person there. A poster's own `PosterSharing` has both ways. */
export function ShareTiles({ sharing }: { sharing: Ways }) {
  const tile = (icon: string, label: MessageKey, share: () => void) => (
    <button type="button" class={css.way} aria-busy={sharing.isSharing} onClick={share}>
      <span class={css.tile}>
        <TintedIcon name={icon} size={70} />
      </span>
      {translate(label)}
    </button>
  );
  return (
    <div class={css.tiles}>
      {tile('icon_wx', 'weChatFriend', sharing.shareToFriend)}
      {tile('icon_timeline', 'weChatMoments', sharing.shareToTimeline)}
    </div>
  );
}
