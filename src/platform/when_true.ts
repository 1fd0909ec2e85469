import type { ReadonlySignal } from '@preact/signals';

/** Resolves once it is true, or never if `life` ends before. */
export function whenTrue(condition: ReadonlySignal<boolean>, life: AbortSignal) {
  return new Promise<void>((resolve) => {
    const end = condition.subscribe((isTrue) => void (isTrue && !life.aborted && resolve()));
    life.addEventListener('abort', end);
  });
}
