import { signal } from '@preact/signals';
import { expect, test } from 'vitest';
import { FakeNotifications } from '../platform/fake/notifications';
import { NotificationService } from './notification_service';

test('each notification takes the place of the last, and with the switch off none comes', () => {
  const notifications = new FakeNotifications();
  const enableNotification = signal(true);
  const service = new NotificationService({ enableNotification }, notifications);
  service.sendByid('今日步数: 10 步', '');
  service.sendByid('今日步数: 20 步', '');
  enableNotification.value = false;
  service.sendByid('今日步数: 30 步', '');
  expect(Array.from(notifications.shown.values(), ({ title }) => title)).toEqual(['今日步数: 20 步']);
});
