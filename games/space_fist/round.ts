import type { Pen } from '../kit/clay';
import type { Controls } from '../kit/controls';
import { distance, limit, pick, type Point } from '../kit/numbers';
import type { Round } from '../kit/play_game';
import { sounds } from '../kit/sounds';
import { Sparks } from '../kit/sparks';
import type { View } from '../kit/stage';
import { drawGlove, drawRock, drawSpace, rockColours, type RockKind } from './pictures';

export const field = { width: 600, height: 1200 };

/** Where everything comes from */
const horizon: Point = { x: 300, y: 380 };
/** How near something must be: 1 is at the horizon, 0 in the player's face. */
const reach = 0.5;
/** A hit so close counts double. */
const closeReach = 0.2;
/** How far from where the glove aims a rock may be, in units. Whoever rolls a wheel can't aim well. */
const aimWidth = 210;
const [outSeconds, backSeconds] = [0.09, 0.2];

interface Rock {
  kind: RockKind;
  /** Where it will arrive */
  target: Point;
  nearness: number;
  spin: number;
  /** Punches that it still stands */
  strength: number;
}

const strengths: Record<RockKind, number> = { rock: 1, moon: 3, star: 1, friend: 1 };
const points: Record<RockKind, number> = { rock: 10, moon: 15, star: 30, friend: 0 };

/** Rocks fly at the player, who punches them before they arrive. */
export class SpaceFistRound implements Round {
  score = 0;
  lives = 3;
  /** Hits without a miss */
  inARow = 0;
  rocks: Rock[] = [];
  #glove: Point = { x: 300, y: 1010 };
  #punch: { to: Point; seconds: number } | undefined;
  #seconds = 0;
  #untilNext = 0.4;
  #shake = 0;
  readonly #sparks = new Sparks();

  constructor(private readonly random: () => number = Math.random) {}

  get isOver() {
    return this.lives <= 0;
  }

  get state() {
    return '❤'.repeat(Math.max(0, this.lives)) + (this.#factor > 1 ? ` ×${this.#factor}` : '');
  }

  /** Five hits in a row double the points, ten treble them, and so on up to five times. */
  get #factor() {
    return Math.min(5, 1 + Math.floor(this.inARow / 5));
  }

  step(seconds: number, controls: Controls) {
    this.#seconds += seconds;
    this.#shake = Math.max(0, this.#shake - seconds);
    this.#sparks.step(seconds);

    this.#untilNext -= seconds;
    if (this.#untilNext <= 0) this.#send();
    const speed = 0.42 + Math.min(0.5, this.#seconds / 150);
    for (const rock of this.rocks) {
      rock.nearness -= speed * seconds;
      rock.spin += seconds;
    }
    for (const rock of this.rocks.filter(({ nearness }) => nearness <= 0)) this.#arrive(rock);

    const aim = 300 + 200 * controls.tilt.x;
    this.#glove.x += (aim - this.#glove.x) * Math.min(1, 10 * seconds);
    const punch = controls.takePunch();
    if (this.#punch && (this.#punch.seconds += seconds) > outSeconds + backSeconds) this.#punch = undefined;
    if (punch && !this.#punch) this.#hit(punch.at);
  }

  #send() {
    this.#untilNext = (1.25 - Math.min(0.75, this.#seconds / 100)) * (0.8 + 0.4 * this.random());
    const kinds: RockKind[] = ['rock', 'rock', 'rock', 'rock', 'star'];
    if (this.#seconds > 12) kinds.push('moon');
    if (this.#seconds > 20) kinds.push('friend');
    const kind = pick(kinds, this.random);
    const target = { x: 130 + 340 * this.random(), y: 620 + 200 * this.random() };
    this.rocks.push({ kind, target, nearness: 1, spin: 6 * this.random(), strength: strengths[kind] });
  }

  #hit(at: Point | undefined) {
    const aim = at ?? { x: this.#glove.x, y: 700 };
    const inReach = this.rocks.filter(({ nearness }) => nearness < reach);
    // A finger shows the place itself; a shake only the direction.
    const isAimedAt = (rock: Rock) =>
      at ? distance(placeOf(rock), at) < 60 + sizeOf(rock) : Math.abs(placeOf(rock).x - aim.x) < aimWidth;
    const rock = inReach.filter(isAimedAt).toSorted((a, b) => a.nearness - b.nearness)[0];
    this.#punch = { to: rock ? placeOf(rock) : aim, seconds: 0 };
    if (!rock) return sounds.whoosh();
    return this.#smash(rock);
  }

  #smash(rock: Rock) {
    const at = placeOf(rock);
    this.#sparks.burst(at, rockColours[rock.kind], 14, 420);
    if (rock.kind === 'friend') {
      this.#remove(rock);
      return this.#loseLife();
    }
    this.inARow++;
    sounds.thud();
    sounds.ring(this.inARow % 8);
    const gain = points[rock.kind] * this.#factor * (rock.nearness < closeReach ? 2 : 1);
    this.score += gain;
    this.#sparks.say(`+${gain}`, { x: at.x, y: at.y - 50 }, rock.nearness < closeReach ? '#ffd35a' : '#fff');
    rock.strength--;
    if (rock.strength > 0) rock.nearness += 0.34;
    else this.#remove(rock);
  }

  #arrive(rock: Rock) {
    this.#remove(rock);
    if (rock.kind === 'rock' || rock.kind === 'moon') this.#loseLife();
  }

  #loseLife() {
    this.lives--;
    this.inARow = 0;
    this.#shake = 0.4;
    sounds.lose();
  }

  #remove(rock: Rock) {
    this.rocks = this.rocks.filter((other) => other !== rock);
  }

  draw(pen: Pen, view: View) {
    drawSpace(pen, view, horizon, this.#seconds);
    pen.save();
    pen.translate(Math.sin(this.#shake * 70) * this.#shake * 40, 0);
    for (const rock of this.rocks.toSorted((a, b) => b.nearness - a.nearness)) {
      drawRock(pen, rock, placeOf(rock), sizeOf(rock), rock.nearness < reach ? rock.nearness / reach : undefined);
    }
    drawGlove(pen, this.#gloveNow(), this.#punchDepth());
    this.#sparks.draw(pen);
    pen.restore();
    if (this.#shake > 0) {
      pen.fillStyle = `rgb(221 47 59 / ${this.#shake})`;
      pen.fillRect(view.left, view.top, view.width, view.height);
    }
  }

  /** 0 at rest, 1 where it hits */
  #punchDepth() {
    if (!this.#punch) return 0;
    const { seconds } = this.#punch;
    return seconds < outSeconds ? seconds / outSeconds : limit(1 - (seconds - outSeconds) / backSeconds, 0, 1);
  }

  #gloveNow(): Point {
    const depth = this.#punchDepth();
    const to = this.#punch?.to ?? this.#glove;
    const sway = 8 * Math.sin(this.#seconds * 3);
    return {
      x: this.#glove.x + (to.x - this.#glove.x) * depth,
      y: this.#glove.y + sway + (to.y + 40 - this.#glove.y) * depth,
    };
  }
}

/** Things seem to speed up as they come near. */
const closeness = ({ nearness }: Rock) => (1 - limit(nearness, 0, 1)) ** 2.2;

function placeOf(rock: Rock): Point {
  const part = closeness(rock);
  return { x: horizon.x + (rock.target.x - horizon.x) * part, y: horizon.y + (rock.target.y - horizon.y) * part };
}

const sizeOf = (rock: Rock) => (10 + 105 * closeness(rock)) * (rock.kind === 'moon' ? 1.35 : 1);
