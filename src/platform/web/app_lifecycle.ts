import { signal } from '@preact/signals';
import type { AppLifecycle } from '../app_lifecycle';

const isInForeground = signal(document.visibilityState !== 'hidden');
document.addEventListener('visibilitychange', () => {
  isInForeground.value = document.visibilityState !== 'hidden';
});

export const webAppLifecycle: AppLifecycle = { isInForeground };
