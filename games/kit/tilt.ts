import { limit, type Point } from './numbers';

/** Radians. So far people tilt a phone without turning their wrists. */
const fullTilt = 0.38;
const smoothing = 0.25;
/** m/s² beyond gravity. A phone that is only tilted stays far below. */
const shakeForce = 5;
const shakePauseMs = 320;

/** Reads from the phone's sense of gravity how it is tilted, and when it is shaken. */
export class Tilt {
  /** Right and towards the player; 1 each way is as far as it counts. */
  readonly now: Point = { x: 0, y: 0 };
  #up: [number, number, number] | undefined;
  #level: Point | undefined;
  #lastShake = -Infinity;

  /** The way the phone lies now counts as level: it may be strapped to anything. */
  level() {
    this.#level = undefined;
  }

  /** Takes a reading in m/s², on a page that is turned by so many degrees. Tells whether the phone was shaken. */
  read([x, y, z]: [number, number, number], turned: number, timeMs: number): boolean {
    const old = this.#up ?? [x, y, z];
    const force = Math.hypot(x - old[0], y - old[1], z - old[2]);
    const smooth = (from: number, to: number) => from + (to - from) * smoothing;
    this.#up = [smooth(old[0], x), smooth(old[1], y), smooth(old[2], z)];

    const angles = tiltOf(this.#up, turned);
    this.#level ??= angles;
    this.now.x = limit((angles.x - this.#level.x) / fullTilt);
    this.now.y = limit(wrap(angles.y - this.#level.y) / fullTilt);

    if (force < shakeForce || timeMs - this.#lastShake < shakePauseMs) return false;
    this.#lastShake = timeMs;
    return true;
  }
}

/** Radians, seen on the turned page. The vector points up, away from the ground. */
function tiltOf([x, y, z]: [number, number, number], turned: number): Point {
  const angle = (turned / 180) * Math.PI;
  const right = x * Math.cos(angle) - y * Math.sin(angle);
  const top = x * Math.sin(angle) + y * Math.cos(angle);
  return { x: Math.atan2(-right, Math.hypot(top, z)), y: Math.atan2(top, z) };
}

/** A phone that hangs upside down crosses from half a turn to minus half a turn. */
const wrap = (angle: number) => Math.atan2(Math.sin(angle), Math.cos(angle));
