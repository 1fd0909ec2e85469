import { useLayoutEffect } from 'preact/hooks';

/** Closes a dialog that has settled itself, which may have happened before it was drawn. */
export const useEnd = (route: { close(): void }, life: AbortSignal | undefined) =>
  useLayoutEffect(() => {
    const close = () => route.close();
    if (life?.aborted) close();
    life?.addEventListener('abort', close);
    return () => life?.removeEventListener('abort', close);
  }, []);
