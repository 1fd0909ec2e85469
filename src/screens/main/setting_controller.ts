import { translate } from '../../l10n/translate';
import type { Caches } from '../../platform/caches';
import type { Navigator } from '../../platform/navigator';
import type { Notifications } from '../../platform/notifications';
import { settings } from '../../platform/settings';
import type { AppStore } from '../../stores/app_store';
import type { NotificationService } from '../../stores/notification_service';
import type { UserStore } from '../../stores/user_store';
import { showToast } from '../../ui/toast';
import { OneAtATime } from '../shared/one_at_a_time';
import { allowNotifications } from './allow_notifications';

interface Needs {
  user: Pick<UserStore, 'logout'>;
  app: Pick<AppStore, 'enableNotification' | 'saveEnableNotification'>;
  notification: Pick<NotificationService, 'cancelAll'>;
  notifications: Pick<Notifications, 'ask'>;
  caches: Pick<Caches, 'clear'>;
  navigator: Navigator;
  /** Opens the phone's dialler, where the person may still think better of it. */
  dial: (number: string) => void;
}

export class SettingController {
  readonly areNotificationsOn;
  readonly #clearing = new OneAtATime();
  readonly #life = new AbortController();

  constructor(private readonly needs: Needs) {
    this.areNotificationsOn = needs.app.enableNotification;
  }

  onClose() {
    this.#life.abort();
  }

  switchNotifications = async (isOn: boolean) => {
    const { app, notification, notifications } = this.needs;
    if (isOn) return void (await allowNotifications(app, notifications, this.#life.signal));
    app.saveEnableNotification(false);
    notification.cancelAll();
  };

  /** What can be fetched or worked out again. History, settings and the login stay. */
  clearCache = () =>
    this.#clearing.run(async () => {
      const kept = await this.needs.caches.clear();
      showToast(translate(kept.length > 0 ? 'clearFailed' : 'clearSuccessfully'), 'center');
    });

  contactService = async () => {
    const { navigator, dial } = this.needs;
    const items = [settings.customerServicePhone];
    const chosen = await navigator.push('KoSelectDialog2', { title: translate('contactPhoneNumber'), items });
    if (chosen !== undefined) dial(settings.customerServicePhone);
  };

  logOut = async () => {
    const { navigator, user } = this.needs;
    const isSure = await navigator.push('KoBottomComfirmDialog', {
      title: translate('signOutConfirm'),
      content: translate('logoutAndClearData'),
    });
    if (isSure) await user.logout();
  };
}
