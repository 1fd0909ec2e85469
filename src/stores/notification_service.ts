import type { Notifications } from '../platform/notifications';
import type { AppStore } from './app_store';

const channel = { id: 'id描述', name: '名称描述', importance: 'max', isAudible: false } as const;

/** The app's one ordinary notification: the steps of today. */
export class NotificationService {
  constructor(
    private readonly app: Pick<AppStore, 'enableNotification'>,
    private readonly notifications: Notifications,
  ) {}

  sendByid(title: string, text: string) {
    if (this.app.enableNotification.value) void this.notifications.show({ id: 1, channel, title, text });
  }

  cancelAll() {
    void this.notifications.cancelAll();
  }
}
