import type { MusicStore } from '../../../devices/music_store';
import { translate } from '../../../l10n/translate';
import type { Navigator } from '../../../platform/navigator';
import { showToast } from '../../../ui/toast';

declare module '../../../platform/navigator' {
  interface RouteMap {
    /** Takes the place on the screen that the cover comes from. */
    MusicDialogFragment: { in: DOMRect | undefined };
  }
}

export function showMusicDialog(navigator: Navigator, music: Pick<MusicStore, 'musicList'>, disc: Element) {
  if (music.musicList.peek().length) void navigator.push('MusicDialogFragment', disc.getBoundingClientRect());
  else showToast(translate('noMusic'));
}
