/** A page that loads anew may still be on its way out. */
const patienceMs = 500;
/** Browsers freeze windows that nobody looks at. Such a one hears nothing. */
const frozenAfterMs = 2000;

/**
 * Resolves when no other window of the app is open. Each would keep a list of its own of what is still to be sent, and send
 * it again. If there is one, `tell` is called: the person may close it, or go on here.
 */
export function onlyWindow(tell: (useHere: () => void) => void): Promise<void> {
  if (!navigator.locks) return Promise.resolve(); // Addresses without encryption get none.
  const stepAside = () => location.reload();
  const others = new BroadcastChannel('windows');
  others.onmessage = stepAside;
  return new Promise((resolve) => {
    let isOnly = false;
    const wait = (options: LockOptions) => {
      const untilClosed = () => {
        isOnly = true;
        resolve();
        return new Promise(() => {});
      };
      navigator.locks.request('window', options, untilClosed).catch(stepAside);
    };
    const useHere = () => {
      others.postMessage(null);
      setTimeout(() => isOnly || wait({ steal: true }), frozenAfterMs);
    };
    setTimeout(() => isOnly || tell(useHere), patienceMs);
    wait({});
  });
}
