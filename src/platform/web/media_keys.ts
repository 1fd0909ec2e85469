import type { MediaKeys } from '../media_keys';

export const webMediaKeys: MediaKeys = {
  take({ pause, play }) {
    const { mediaSession } = navigator;
    mediaSession.setActionHandler('pause', pause);
    mediaSession.setActionHandler('play', play);
    return () => {
      mediaSession.setActionHandler('pause', null);
      mediaSession.setActionHandler('play', null);
    };
  },
};
