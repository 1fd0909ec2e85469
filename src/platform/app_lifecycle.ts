import { effect, type ReadonlySignal } from '@preact/signals';
import { whenTrue } from './when_true';

export interface AppLifecycle {
  /** False while the person looks at something else. Subscribe to hear of leaving and coming back. */
  readonly isInForeground: ReadonlySignal<boolean>;
}

/**
 * For what people have to see or hear whole, such as a countdown: it begins once the app is in front, and anew if they leave
 * in the middle. `stay` ends when they do, or with `life`.
 */
export async function wholeInFront<Result>(
  { isInForeground }: AppLifecycle,
  life: AbortSignal,
  tell: (stay: AbortSignal) => Promise<Result>,
): Promise<Result | undefined> {
  const isOver = new Promise<void>((resolve) => life.addEventListener('abort', () => resolve()));
  while (!life.aborted) {
    await Promise.race([whenTrue(isInForeground, life), isOver]);
    if (life.aborted) return undefined;
    const left = new AbortController();
    const endWatch = effect(() => {
      if (!isInForeground.value) left.abort();
    });
    const result = await tell(AbortSignal.any([life, left.signal])).finally(endWatch);
    if (!left.signal.aborted) return result;
  }
  return undefined;
}
