import type { ReadonlySignal } from '@preact/signals';

/** Resolves once it is true, or never if `life` ends before. */
export function whenTrue(condition: ReadonlySignal<boolean>, life: AbortSignal) {
  if (life.aborted) return new Promise<void>(() => {}); // It would be followed for ever.
  let end = () => {};
  const isSo = new Promise<void>((resolve) => {
    end = condition.subscribe((isTrue) => void (isTrue && resolve()));
    life.addEventListener('abort', end);
  });
  return isSo.then(end);
}

/**
 * For what people have to see or hear whole, such as a countdown: it begins once the condition is true, and anew if that ends
 * in the middle. `stay` ends with the condition, or with `life`.
 */
export async function wholeWhileTrue<Result>(
  condition: ReadonlySignal<boolean>,
  life: AbortSignal,
  tell: (stay: AbortSignal) => Promise<Result>,
): Promise<Result | undefined> {
  while (!life.aborted) {
    if (!condition.peek()) {
      const isOver = new Promise<void>((resolve) => life.addEventListener('abort', () => resolve()));
      await Promise.race([whenTrue(condition, life), isOver]);
      continue;
    }
    const isLeft = new AbortController();
    const endWatch = condition.subscribe((isTrue) => isTrue || isLeft.abort());
    const result = await tell(AbortSignal.any([life, isLeft.signal])).finally(endWatch);
    if (!isLeft.signal.aborted) return result;
  }
  return undefined;
}
