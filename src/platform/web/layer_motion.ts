import type { Presentation } from '../navigator';
import { playBack } from '../play_back';

const entrances = {
  slide: { frames: [{ transform: 'translateX(100%)' }, { transform: 'none' }], duration: 250 },
  rise: { frames: [{ transform: 'translateY(100%)' }, { transform: 'none' }], duration: 320 },
  fade: { frames: [{ opacity: 0 }, { opacity: 1 }], duration: 200 },
  none: { frames: [], duration: 200 }, // Seen at once, but like the others not touched by the second of two quick taps.
};

function entranceOf({ kind = 'page', motion = 'slide' }: Presentation) {
  if (kind === 'page' && motion === 'none') return entrances.none;
  if (kind === 'dialog' || matchMedia('(prefers-reduced-motion: reduce)').matches) return entrances.fade;
  return kind === 'sheet' ? entrances.rise : entrances[motion];
}

/** Brings a layer in and, the same way back, out again. `onRest` hears of the end of either. */
export class LayerMotion {
  #parts: Animation[] = [];
  #isLeaving = false;

  constructor(
    private readonly body: HTMLElement,
    private readonly presentation: Presentation,
    private readonly onRest: () => void,
  ) {}

  comeIn() {
    const { frames, duration } = entranceOf(this.presentation);
    const timing = { duration, easing: 'ease-out', fill: 'both' } as const;
    const barrier = this.body.parentElement!.animate([{ backgroundColor: 'transparent' }, {}], timing);
    const motion = this.body.animate(frames, timing);
    this.#parts = [barrier, motion];
    motion.onfinish = () => {
      // A transform left in place would trap fixed elements.
      if (!this.#isLeaving) for (const part of this.#parts) part.cancel();
      this.onRest();
    };
  }

  /** Also from the middle of its way in. */
  goOut() {
    if (!this.#parts.length) this.comeIn(); // The first page never came in.
    this.#isLeaving = true;
    for (const part of this.#parts) {
      playBack(part);
      if (this.presentation.motion === 'none') part.finish();
    }
  }
}
