/** Time as the rules see it, so that tests can drive it. */
export interface Clock {
  /** Milliseconds since 1970, as the phone's clock has it. */
  now(): number;
  /** Runs once after the wait. Returns what cancels it. */
  after(milliseconds: number, run: () => void): () => void;
  /** Runs again and again. Returns what ends it. */
  every(milliseconds: number, run: () => void): () => void;
  /** Resolves once the next frame has been drawn, or soon after in a hidden tab, where no frames come. */
  nextFrame(): Promise<void>;
}

/** Whether this was less than so long ago. A moment to come lies long back: the phone's clock has been set back since. */
export function isRecent(clock: Clock, moment: number, milliseconds: number) {
  const ago = clock.now() - moment;
  return ago >= 0 && ago < milliseconds;
}

/** Resolves after the wait; when `life` ends earlier, it resolves at once: look at `life.aborted` afterwards. */
export function wait(clock: Clock, milliseconds: number, life?: AbortSignal): Promise<void> {
  return new Promise((resolve) => {
    if (life?.aborted) return resolve();
    const done = () => {
      cancel();
      life?.removeEventListener('abort', done);
      resolve();
    };
    const cancel = clock.after(milliseconds, done);
    life?.addEventListener('abort', done);
  });
}

/** What the work gives, or nothing if it takes longer than that or `life` ends. The work itself goes on. */
export async function within<Result>(
  clock: Clock,
  milliseconds: number,
  work: Promise<Result>,
  life?: AbortSignal,
): Promise<Result | undefined> {
  const isDone = new AbortController();
  const patience = wait(clock, milliseconds, life ? AbortSignal.any([life, isDone.signal]) : isDone.signal);
  try {
    return await Promise.race([work, patience.then(() => undefined)]);
  } finally {
    isDone.abort();
  }
}
