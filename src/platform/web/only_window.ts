/** A page that loads anew may still be on its way out. */
const patienceMs = 500;
/** Browsers freeze windows that nobody looks at. Such a one hears nothing. */
const frozenAfterMs = 2000;

/**
 * Resolves when no other window of the app is open. Each would keep a list of its own of what is still to be sent, and send
 * it again. If there is one, `tell` is called: the person may close it, or go on here.
 */
export function onlyWindow(tell: (useHere: () => void) => void): Promise<void> {
  const { locks } = navigator;
  if (!locks) return Promise.resolve(); // Addresses without encryption get none.
  const others = new BroadcastChannel('windows');
  others.onmessage = () => location.reload();
  return new Promise((resolve) => {
    let isOnly = false;
    let telling: ReturnType<typeof setTimeout>;
    const begin = () => {
      clearTimeout(telling);
      if (document.visibilityState === 'hidden') return ask();
      isOnly = true;
      resolve();
      return new Promise(() => {}); // Until this window is closed
    };
    const wait = (options: LockOptions) => {
      locks.request('window', options, begin).catch(() => {
        if (isOnly) return location.reload(); // Another window goes on.
        clearTimeout(telling);
        resolve(); // Who blocks all storage gets no locks either. The storage will say so.
      });
    };
    const useHere = () => {
      others.postMessage(null);
      setTimeout(() => isOnly || wait({ steal: true }), frozenAfterMs);
    };
    const ask = () => {
      if (document.visibilityState === 'hidden') {
        // A forgotten tab that went on unseen would be in the way of whoever opens the app next. And a page that the browser
        // prepares for someone who is still typing its address gets no answer.
        document.addEventListener('visibilitychange', ask, { once: true });
        return;
      }
      telling = setTimeout(() => tell(useHere), patienceMs);
      wait({});
    };
    ask();
  });
}
