import type { Notifications } from '../notifications';

const allowed = (permission: NotificationPermission) => permission === 'granted';

/** Browsers on phones show notifications through the service worker only. */
const worker = () => navigator.serviceWorker?.getRegistration();

export const webNotifications: Notifications = {
  isAllowed: async () => 'Notification' in window && allowed(Notification.permission),
  ask: async () => 'Notification' in window && allowed(await Notification.requestPermission()),
  async show({ id, channel, title, text, isOngoing }) {
    await (
      await worker()
    )?.showNotification(title, {
      body: text,
      tag: String(id),
      icon: '/icon.svg',
      silent: !channel.isAudible,
      requireInteraction: isOngoing,
    });
  },
  async cancelAll() {
    for (const notification of (await (await worker())?.getNotifications()) ?? []) notification.close();
  },
};
