import { app } from './app';
import { limit, type Point } from './numbers';
import { Tilt } from './tilt';

/** How far a finger lies ahead before what follows it runs at full speed, in the game's units */
const fingerReach = 90;

/** What a player does, by tilt or, where nothing tilts, by finger. */
export interface Controls {
  /** In the game's units, while it is down */
  readonly finger: Point | undefined;
  /** Right and down, each from −1 to 1 */
  readonly tilt: Point;
  /** The way to go from here: after the finger while one is down, else as the phone is tilted. */
  steer(from: Point): Point;
  /** A punch since the last call. With a finger, where it went. */
  takePunch(): { at?: Point } | undefined;
}

/** Some browsers ask again for a frame, and only in a tap. Whoever says no plays by finger. */
export async function askForMotion() {
  const motion = window.DeviceMotionEvent as { requestPermission?(): Promise<unknown> } | undefined;
  await motion?.requestPermission?.().catch(() => {});
}

export class PlayerControls implements Controls {
  finger: Point | undefined;
  /** Until the phone has told how it moves, a finger steers. */
  hasMotion = false;
  readonly #tilt = new Tilt();
  #punch: { at?: Point } | undefined;

  constructor(canvas: HTMLCanvasElement, place: (event: PointerEvent) => Point) {
    canvas.addEventListener('pointerdown', (event) => {
      canvas.setPointerCapture(event.pointerId);
      this.finger = place(event);
      this.#punch = { at: this.finger };
    });
    canvas.addEventListener('pointermove', (event) => {
      if (this.finger) this.finger = place(event);
    });
    for (const end of ['pointerup', 'pointercancel'] as const)
      canvas.addEventListener(end, () => (this.finger = undefined));

    addEventListener('devicemotion', ({ accelerationIncludingGravity: pull, timeStamp }) => {
      if (typeof pull?.x !== 'number') return; // Computers send one event without numbers.
      this.hasMotion = true;
      if (this.#tilt.read([pull.x, pull.y!, pull.z!], app.turned, timeStamp)) this.#punch = {};
    });
  }

  get tilt(): Point {
    return this.#tilt.now;
  }

  steer(from: Point): Point {
    if (!this.finger) return this.tilt;
    return { x: limit((this.finger.x - from.x) / fingerReach), y: limit((this.finger.y - from.y) / fingerReach) };
  }

  takePunch() {
    const punch = this.#punch;
    this.#punch = undefined;
    return punch;
  }

  /** A round begins: nothing of what was done before it counts. */
  reset() {
    this.#tilt.level();
    this.finger = undefined;
    this.#punch = undefined;
  }
}
