import { computed } from '@preact/signals';
import { AccountNet } from '../backend/account_net';
import { ProfileNet } from '../backend/profile_net';
import { RestClient } from '../backend/rest_client';
import { TrackNet } from '../backend/track_net';
import { Broadcast } from '../platform/broadcast';
import { Caches, laterCache } from '../platform/caches';
import { guarded } from '../platform/log';
import type { Navigator } from '../platform/navigator';
import { settings } from '../platform/settings';
import type { StorageService } from '../platform/storage_service';
import { webAppLifecycle } from '../platform/web/app_lifecycle';
import { webClock } from '../platform/web/clock';
import { webConnectivity } from '../platform/web/connectivity';
import { webNotifications } from '../platform/web/notifications';
import { webOldCache } from '../platform/web/old_cache';
import { webPictureCache } from '../platform/web/picture_cache';
import { webPictures } from '../platform/web/pictures';
import { webWeChat } from '../platform/web/wechat';
import { WXManager } from '../platform/wechat';
import { LoginQuestion } from '../screens/shared/login_question';
import { AppStore } from '../stores/app_store';
import { NotificationService } from '../stores/notification_service';
import { OldLogin } from '../stores/old_login';
import { ProfileStore } from '../stores/profile_store';
import { TrackStore } from '../stores/track_store';
import { UserStore } from '../stores/user_store';

const trainingCaches = () => import('./training_caches');

/** What lives as long as the app, in the order in which each needs the other. */
function make(storage: StorageService, navigator: Navigator) {
  const user = new UserStore(storage, navigator);
  const client = new RestClient(`${settings.restHost}/fit/`, user);
  const profileNet = new ProfileNet(client);
  const app = new AppStore(storage);
  const notification = new NotificationService(app, webNotifications);
  const caches = new Caches();
  caches.add('pictures', webPictureCache);
  caches.add(
    'reference videos',
    laterCache(async () => (await trainingCaches()).videoCache),
  );
  caches.add(
    'spoken lines',
    laterCache(async () => (await trainingCaches()).spokenLines),
  );
  user.onLogout(() => void guarded('pictures of the last person', webPictureCache.clear)); // Their face is among them.
  user.onLogout(() => notification.cancelAll()); // It tells how much the last person has walked.
  user.onLogout(() => app.forgetPerson());
  return {
    storage,
    navigator,
    user,
    client,
    caches,
    weChat: new WXManager(webWeChat),
    accountNet: new AccountNet(client),
    app,
    notification,
    login: new LoginQuestion(user, navigator),
    oldLogin: new OldLogin(webOldCache, storage, user, profileNet),
    profile: new ProfileStore(user, profileNet, webPictures),
    track: new TrackStore(storage, new TrackNet(client), webClock, user),
    /** The classroom has taken a report. */
    reportTaken: new Broadcast<void>(),
  };
}

/** There before the first page opens. */
export let services: ReturnType<typeof make>;

/**
 * Whoever is signed in, has a connection and looks at the app. Each time that somebody does again, what is still unsent is
 * tried.
 */
export const sender = computed(() =>
  webConnectivity.isOnline.value && webAppLifecycle.isInForeground.value ? services.user.userData.value.userId : null,
);

export const openServices = (...given: Parameters<typeof make>) => (services = make(...given));
