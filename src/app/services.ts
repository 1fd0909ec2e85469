import { AccountNet } from '../backend/account_net';
import { ProfileNet } from '../backend/profile_net';
import { RestClient } from '../backend/rest_client';
import { TrackNet } from '../backend/track_net';
import { Caches } from '../platform/caches';
import type { Navigator } from '../platform/navigator';
import { settings } from '../platform/settings';
import type { StorageService } from '../platform/storage_service';
import { webClock } from '../platform/web/clock';
import { webOldCache } from '../platform/web/old_cache';
import { webPictureCache } from '../platform/web/picture_cache';
import { webPictures } from '../platform/web/pictures';
import { AppStore } from '../stores/app_store';
import { OldLogin } from '../stores/old_login';
import { ProfileStore } from '../stores/profile_store';
import { TrackStore } from '../stores/track_store';
import { UserStore } from '../stores/user_store';

/** What lives as long as the app, in the order in which each needs the other. */
function make(storage: StorageService, navigator: Navigator) {
  const user = new UserStore(storage, navigator);
  const client = new RestClient(`${settings.restHost}/fit/`, user);
  const profileNet = new ProfileNet(client);
  const caches = new Caches();
  caches.add('pictures', webPictureCache);
  return {
    storage,
    navigator,
    user,
    client,
    caches,
    accountNet: new AccountNet(client),
    app: new AppStore(storage),
    oldLogin: new OldLogin(webOldCache, storage, user, profileNet),
    profile: new ProfileStore(user, profileNet, webPictures),
    track: new TrackStore(storage, new TrackNet(client), webClock, user),
  };
}

/** There before the first page opens. */
export let services: ReturnType<typeof make>;

export const openServices = (...given: Parameters<typeof make>) => (services = make(...given));
