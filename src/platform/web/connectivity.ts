import { signal } from '@preact/signals';
import type { Connectivity } from '../connectivity';

const isOnline = signal(navigator.onLine);
for (const change of ['online', 'offline']) addEventListener(change, () => (isOnline.value = navigator.onLine));

export const webConnectivity: Connectivity = { isOnline };
