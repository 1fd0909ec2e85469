/** How a kind of notification behaves. The phone lets people change this for each kind. */
export interface NotificationChannel {
  id: string;
  name: string;
  description?: string;
  importance: 'low' | 'high' | 'max';
  /** Sound and vibration */
  isAudible: boolean;
}

export interface AppNotification {
  /** A new one takes the place of the last with the same number. */
  id: number;
  channel: NotificationChannel;
  title: string;
  text: string;
  /** Can't be swiped away while something goes on. */
  isOngoing?: boolean;
  /** A bar, in percent */
  progress?: number;
}

/** Only after `denied` will the phone not ask the person again. */
export type NotificationAnswer = 'allowed' | 'dismissed' | 'denied';

export interface Notifications {
  isAllowed(): Promise<boolean>;
  /** Asks the person, where the phone lets us. */
  ask(): Promise<NotificationAnswer>;
  show(notification: AppNotification): Promise<void>;
  cancelAll(): Promise<void>;
}
