import { translate } from '../../l10n/translate';
import type { Route } from '../../platform/navigator';
import { ShareTiles } from '../shared/share_tiles';
import css from './course_share_dialog.module.css';

declare module '../../platform/navigator' {
  interface RouteMap {
    /** The way that was chosen */
    CourseShareDialog: { out: 'shareToFriend' | 'shareToTimeline' };
  }
}

/** Asks where a result should go. */
export function CourseShareDialog({ route }: { route: Route<'CourseShareDialog'> }) {
  const ways = {
    shareToFriend: async () => route.close('shareToFriend'),
    shareToTimeline: async () => route.close('shareToTimeline'),
  };
  return (
    <section class={css.sheet} role="dialog" aria-modal aria-label={translate('shareTo')}>
      <h2>{translate('shareTo')}</h2>
      <ShareTiles sharing={ways} />
      <button type="button" onClick={() => route.close()}>
        {translate('cancel')}
      </button>
    </section>
  );
}
