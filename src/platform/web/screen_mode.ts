import { Broadcast } from '../broadcast';
import type { ScreenMode } from '../screen_mode';

/** Missing from the type library. */
type LockableOrientation = ScreenOrientation & { lock(to: string): Promise<void> };

type Orientation = 'portrait' | 'landscape';

let wanted = 'portrait' as Orientation;
let isTurned = false;
let isChanging = false;
const departures = new Broadcast<void>();

export const webScreenMode: ScreenMode = {
  show(orientation) {
    wanted = orientation;
    void follow();
  },
  onLeft: (listener) => departures.subscribe(listener),
};

document.addEventListener('fullscreenchange', () => {
  if (isTurned && !isChanging && !document.fullscreenElement) departures.add();
});
// Full screen takes a touch, so a page that opened without one gets it at the next.
addEventListener('click', () => void follow(), { capture: true });

const isAsWanted = () => (wanted === 'landscape' ? document.fullscreenElement !== null : !isTurned);

/** One change after the other: a wish that came during the last one is not lost, and a late answer undoes nothing. */
async function follow() {
  if (isChanging) return;
  isChanging = true;
  for (let asked: Orientation | undefined; asked !== wanted && !isAsWanted();) {
    asked = wanted;
    await (asked === 'landscape' ? turn() : turnBack()).catch(() => {}); // The phone may have left by itself.
  }
  isChanging = false;
}

async function turn() {
  isTurned = true;
  await document.documentElement.requestFullscreen({ navigationUI: 'hide' }).catch(() => {});
  // Desktops refuse. Tablets and split screens may never turn, and until then no answer comes.
  void (screen.orientation as LockableOrientation).lock('landscape-primary').catch(() => {});
}

async function turnBack() {
  isTurned = false;
  screen.orientation.unlock();
  if (document.fullscreenElement) await document.exitFullscreen();
}
