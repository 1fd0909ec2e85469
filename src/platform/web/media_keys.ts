import type { MediaKeys } from '../media_keys';
import { Newest } from '../newest';

const takers = new Newest();

export const webMediaKeys: MediaKeys = {
  take({ pause, play }) {
    const turn = takers.begin();
    setHandlers(pause, play);
    return () => {
      if (!turn.aborted) setHandlers(null, null); // The next page may have taken them before this one has closed.
    };
  },
};

function setHandlers(pause: MediaSessionActionHandler | null, play: MediaSessionActionHandler | null) {
  navigator.mediaSession.setActionHandler('pause', pause);
  navigator.mediaSession.setActionHandler('stop', pause); // As some earphones and cars say it
  navigator.mediaSession.setActionHandler('play', play);
}
