import type { ReadonlySignal } from '@preact/signals';

export interface AppLifecycle {
  /** False while the person looks at something else. Subscribe to hear of leaving and coming back. */
  readonly isInForeground: ReadonlySignal<boolean>;
}
