import type { Pen } from '../kit/clay';
import type { Controls } from '../kit/controls';
import { distance, type Point } from '../kit/numbers';
import type { Round } from '../kit/play_game';
import { sounds } from '../kit/sounds';
import { Sparks } from '../kit/sparks';
import type { View } from '../kit/stage';
import { buildLevel, field, leap, type Island } from './level';
import { drawCat, drawFlag, drawIsland, drawSky, drawStar } from './pictures';

const catFromLeft = 430;
const crumbleSeconds = 0.35;
const cheerSeconds = 1.6;

/** A cat leaps from island to island up to the flag that ends its day. */
export class CatRound implements Round {
  score = 0;
  lives = 3;
  day = 1;
  cat = { x: 220, y: 300, speed: { x: 0, y: 0 } };
  islands: Island[] = [];
  stars: Point[] = [];
  /** Left edge of what is seen */
  #camera = 0;
  /** Where the cat comes back to */
  #safe!: Island;
  #cheersFor = 0;
  #seconds = 0;
  readonly #visited = new Set<Island>();
  readonly #sparks = new Sparks();

  constructor() {
    this.#begin();
  }

  get isOver() {
    return this.lives <= 0;
  }

  get state() {
    return `${'❤'.repeat(Math.max(0, this.lives))} ★${this.day}`;
  }

  get #goal() {
    return this.islands.at(-1)!;
  }

  #begin() {
    Object.assign(this, buildLevel(this.day));
    this.#safe = this.islands[0]!;
    this.#visited.clear();
    this.#visited.add(this.#safe);
    this.#camera = 0;
    this.#comeBack();
  }

  #comeBack() {
    this.cat = { x: this.#safe.x, y: this.#safe.y - 260, speed: { x: 0, y: 0 } };
  }

  step(seconds: number, controls: Controls) {
    this.#seconds += seconds;
    this.#sparks.step(seconds);
    this.#moveIslands(seconds);
    const wanted = Math.max(0, this.cat.x - catFromLeft);
    this.#camera += (wanted - this.#camera) * Math.min(1, 5 * seconds);

    const { cat } = this;
    const isCheering = this.#cheersFor > 0;
    const steer = isCheering ? 0 : controls.steer({ x: cat.x - this.#camera, y: cat.y }).x;
    cat.speed.x += (steer * leap.running - cat.speed.x) * Math.min(1, 9 * seconds);
    cat.speed.y += leap.gravity * seconds;
    const feetBefore = cat.y;
    cat.x += cat.speed.x * seconds;
    cat.y += cat.speed.y * seconds;
    this.#land(feetBefore);
    this.#collect();

    if (cat.y > field.height + 160) this.#fall();
    if (isCheering && (this.#cheersFor -= seconds) <= 0) {
      this.day++;
      this.#begin();
    }
  }

  #moveIslands(seconds: number) {
    for (const island of this.islands) {
      if (island.kind === 'drifting') island.x = island.home.x + 36 * Math.sin(this.#seconds * 1.4 + island.home.x);
      if (island.crumblesFor === undefined) continue;
      island.crumblesFor += seconds;
      if (island.crumblesFor > crumbleSeconds) island.y += 620 * (island.crumblesFor - crumbleSeconds) * seconds * 4;
    }
  }

  #land(feetBefore: number) {
    const { cat } = this;
    const island = this.islands.find(
      ({ x, y, width }) =>
        cat.speed.y > 0 && feetBefore <= y + 12 && cat.y >= y && Math.abs(cat.x - x) < width / 2 + 16,
    );
    if (!island) return;
    cat.y = island.y;
    cat.speed.y = -(island.kind === 'spring' ? leap.springSpeed : leap.speed);
    sounds.bounce();
    if (island.kind === 'crumbling') island.crumblesFor ??= 0;
    if (island.kind === 'firm') this.#safe = island;
    if (!this.#visited.has(island)) {
      this.#visited.add(island);
      this.score += 5;
    }
    if (island === this.#goal && this.#cheersFor <= 0) this.#arrive();
  }

  #arrive() {
    this.#cheersFor = cheerSeconds;
    this.score += 100;
    sounds.win();
    const { x, y } = this.#goal;
    this.#sparks.say('+100', { x, y: y - 200 }, '#dd2f3b');
    this.#sparks.burst({ x, y: y - 120 }, ['#dd2f3b', '#ffd35a', '#7fb069', '#fff'], 40, 460);
  }

  #collect() {
    const middle = { x: this.cat.x, y: this.cat.y - 45 };
    const found = this.stars.filter((star) => distance(star, middle) < 62);
    for (const star of found) {
      this.score += 10;
      sounds.ring(this.score % 7);
      this.#sparks.burst(star, ['#ffd35a', '#fff'], 8, 180);
    }
    if (found.length > 0) this.stars = this.stars.filter((star) => !found.includes(star));
  }

  #fall() {
    this.lives--;
    sounds.lose();
    for (const island of this.islands) {
      island.y = island.home.y;
      delete island.crumblesFor;
    }
    this.#comeBack();
  }

  draw(pen: Pen, view: View) {
    drawSky(pen, view, this.#camera);
    pen.save();
    pen.translate(-this.#camera, 0);
    const isSeen = ({ x }: Point) => Math.abs(x - this.#camera - 600) < view.width / 2 + 250;
    drawFlag(pen, this.#goal, this.#seconds);
    for (const island of this.islands.filter(isSeen)) drawIsland(pen, island);
    for (const star of this.stars.filter(isSeen)) drawStar(pen, star, this.#seconds);
    drawCat(pen, this.cat, this.cat.speed);
    this.#sparks.draw(pen);
    pen.restore();
  }
}
