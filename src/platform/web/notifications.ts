import type { Notifications } from '../notifications';

const allowed = (permission: NotificationPermission) => permission === 'granted';

const answers = { granted: 'allowed', default: 'dismissed', denied: 'denied' } as const;

/** Browsers on phones show notifications through the service worker only. */
const worker = () => navigator.serviceWorker?.getRegistration();

export const webNotifications: Notifications = {
  isAllowed: async () => 'Notification' in window && allowed(Notification.permission),
  async ask() {
    if (!('Notification' in window)) return 'denied';
    return answers[await Notification.requestPermission()];
  },
  async show({ id, channel, title, text, isOngoing }) {
    await (
      await worker()
    )?.showNotification(title, {
      body: text,
      tag: String(id),
      icon: '/icon_192.png',
      silent: !channel.isAudible,
      requireInteraction: isOngoing,
    });
  },
  async cancelAll() {
    for (const notification of (await (await worker())?.getNotifications()) ?? []) notification.close();
  },
};
