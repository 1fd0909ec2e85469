import { translate } from '../../l10n/translate';
import type { Notifications } from '../../platform/notifications';
import type { AppStore } from '../../stores/app_store';
import { showToast } from '../../ui/toast';

/** Switches the app's notifications on if the phone lets them through. Whoever has forbidden them reads where to undo it. */
export async function allowNotifications(
  app: Pick<AppStore, 'saveEnableNotification'>,
  notifications: Pick<Notifications, 'ask'>,
  life: AbortSignal,
): Promise<boolean> {
  const answer = await notifications.ask();
  if (life.aborted || answer === 'dismissed') return false;
  if (answer === 'denied') {
    showToast(translate('notificationsRefused'));
    return false;
  }
  app.saveEnableNotification(true);
  return true;
}
