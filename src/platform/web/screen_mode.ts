import type { ScreenMode } from '../screen_mode';

/** Missing from the type library. */
type LockableOrientation = ScreenOrientation & { lock(to: string): Promise<void> };

type Orientation = 'portrait' | 'landscape';

let wanted = 'portrait' as Orientation;
let shown = 'portrait' as Orientation;
let isChanging = false;

export const webScreenMode: ScreenMode = {
  show(orientation) {
    wanted = orientation;
    void follow();
  },
};

/** One change after the other: a wish that came during the last one is not lost, and a late answer undoes nothing. */
async function follow() {
  if (isChanging) return;
  isChanging = true;
  while (shown !== wanted) {
    const next = wanted;
    shown = next;
    await (next === 'landscape' ? turn() : turnBack()).catch(() => {}); // Desktops and plain browser tabs refuse.
  }
  isChanging = false;
}

async function turn() {
  await document.documentElement.requestFullscreen({ navigationUI: 'hide' }).catch(() => {});
  await (screen.orientation as LockableOrientation).lock('landscape-primary');
}

async function turnBack() {
  screen.orientation.unlock();
  if (document.fullscreenElement) await document.exitFullscreen();
}
