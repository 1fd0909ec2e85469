const closingShare = 0.25;
const closingSpeed = 0.5; // Pixels a millisecond.

/** Lets a sheet be dragged down and away. `close` answers false when the sheet refuses: it then springs back. */
export function dragToClose(sheet: HTMLElement, close: () => boolean) {
  const life = new AbortController();
  const listen = (type: 'pointerdown' | 'pointermove' | 'pointerup' | 'pointercancel', on: (e: PointerEvent) => void) =>
    sheet.addEventListener(type, on, { signal: life.signal });
  let start: { y: number; at: number; pointer: number } | undefined;

  listen('pointerdown', (event) => {
    if (event.button === 0 && !isScrollable(event.target as Element, sheet)) {
      start = { y: event.clientY, at: event.timeStamp, pointer: event.pointerId };
    }
  });
  listen('pointermove', (event) => {
    if (!start || event.pointerId !== start.pointer) return;
    const moved = Math.max(0, event.clientY - start.y);
    if (moved > 8) sheet.setPointerCapture(event.pointerId); // From here on it is no tap on a button.
    sheet.style.translate = `0 ${moved}px`;
  });
  const end = (event: PointerEvent) => {
    if (!start || event.pointerId !== start.pointer) return;
    const moved = event.clientY - start.y;
    const isFast = moved > 8 && moved / Math.max(1, event.timeStamp - start.at) > closingSpeed;
    const isFar = moved > sheet.offsetHeight * closingShare;
    start = undefined;
    if (event.type === 'pointerup' && (isFar || isFast) && close()) return;
    sheet.animate([{ translate: sheet.style.translate }, { translate: '0 0' }], { duration: 200, easing: 'ease-out' });
    sheet.style.translate = '';
  };
  listen('pointerup', end);
  listen('pointercancel', end);
  return () => life.abort();
}

function isScrollable(element: Element | null, end: Element): boolean {
  if (!element || element === end) return false;
  const { overflowY } = getComputedStyle(element);
  const scrolls = ['auto', 'scroll'].includes(overflowY) && element.scrollHeight > element.clientHeight;
  return scrolls || element.matches('input, textarea, select') || isScrollable(element.parentElement, end);
}
