const closingShare = 0.25;
const closingSpeed = 0.5; // Pixels a millisecond.
const tapSlop = 8;

interface Drag {
  y: number;
  at: number;
  pointer: number;
  isUnderWay: boolean;
}

/** Lets a sheet be dragged down and away, while `isAllowed` says so. */
export function dragToClose(sheet: HTMLElement, isAllowed: () => boolean, close: () => void) {
  const life = new AbortController();
  const listen = (type: 'pointerdown' | 'pointermove' | 'pointerup' | 'pointercancel', on: (e: PointerEvent) => void) =>
    sheet.addEventListener(type, on, { signal: life.signal });
  let drag: Drag | undefined;

  listen('pointerdown', (event) => {
    if (event.button !== 0 || !isAllowed() || needsTheGesture(event.target as Element, sheet)) return;
    drag = { y: event.clientY, at: event.timeStamp, pointer: event.pointerId, isUnderWay: false };
  });
  listen('pointermove', (event) => {
    if (event.pointerId !== drag?.pointer) return;
    const moved = Math.max(0, event.clientY - drag.y);
    if (moved > tapSlop) sheet.setPointerCapture(event.pointerId); // From here on it is no tap on a button.
    sheet.style.translate = `0 ${moved}px`;
  });
  // Or the browser would take the finger for scrolling. Upwards it may.
  const claim = (event: TouchEvent) => {
    if (!drag) return;
    drag.isUnderWay ||= event.touches[0]!.clientY > drag.y;
    if (drag.isUnderWay) event.preventDefault();
    else drag = undefined;
  };
  sheet.addEventListener('touchmove', claim, { signal: life.signal, passive: false });

  const end = (event: PointerEvent) => {
    if (event.pointerId !== drag?.pointer) return;
    const moved = event.clientY - drag.y;
    const isFast = moved > tapSlop && moved / Math.max(1, event.timeStamp - drag.at) > closingSpeed;
    const isFar = moved > sheet.offsetHeight * closingShare;
    drag = undefined;
    if (event.type === 'pointerup' && (isFar || isFast)) return close();
    sheet.animate([{ translate: sheet.style.translate }, { translate: '0 0' }], { duration: 200, easing: 'ease-out' });
    sheet.style.translate = '';
  };
  listen('pointerup', end);
  listen('pointercancel', end);
  return () => life.abort();
}

/** Fields, and lists that can still be scrolled down or never hand a gesture on, such as wheels. */
function needsTheGesture(element: Element | null, sheet: Element): boolean {
  if (!element || element === sheet) return false;
  if (element.matches('input, textarea, select')) return true;
  const { overflowY, overscrollBehaviorY } = getComputedStyle(element);
  const scrolls = ['auto', 'scroll'].includes(overflowY) && element.scrollHeight > element.clientHeight;
  if (scrolls && (element.scrollTop > 0 || overscrollBehaviorY !== 'auto')) return true;
  return needsTheGesture(element.parentElement, sheet);
}
