import type { AppNotification, NotificationAnswer, Notifications } from '../notifications';

/** Shows what would be in the shade. `answer` is what the person says when asked. */
export class FakeNotifications implements Notifications {
  readonly shown = new Map<number, AppNotification>();
  asked = 0;

  constructor(
    private allowed = true,
    private readonly answer: NotificationAnswer = 'allowed',
  ) {}

  isAllowed = async () => this.allowed;

  async ask() {
    this.asked++;
    this.allowed = this.answer === 'allowed';
    return this.answer;
  }

  async show(notification: AppNotification) {
    this.shown.set(notification.id, notification);
  }

  async cancelAll() {
    this.shown.clear();
  }
}
