import type { ReadonlySignal } from '@preact/signals';

export interface Connectivity {
  /** False while the phone has no connection of any kind. */
  readonly isOnline: ReadonlySignal<boolean>;
}
