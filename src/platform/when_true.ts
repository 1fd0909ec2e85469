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
