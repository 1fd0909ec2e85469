import type { Pen } from '../kit/clay';
import type { Controls } from '../kit/controls';
import { limit, type Point } from '../kit/numbers';
import type { Round } from '../kit/play_game';
import { sounds } from '../kit/sounds';
import { Sparks } from '../kit/sparks';
import type { View } from '../kit/stage';
import { brickSize, field, levels } from './levels';
import { brickColours, drawBat, drawBrick, drawGift, drawHero, drawSky, type GiftKind } from './pictures';

const firstBrick = { x: 60, y: 92 };
const batTop = 540;
const heroRadius = 19;
const restSeconds = 0.9;
const wideSeconds = 14;
const steepest = 1.05; // Radians from upright, at the end of the bat

interface Brick extends Point {
  row: number;
  strength: number;
}

interface Hero extends Point {
  speed: Point;
  /** Seconds for which it still sits on the bat */
  rests: number;
  trail: Point[];
}

interface Gift extends Point {
  kind: GiftKind;
}

/** A star breaks bricks, and a bat that leans with the phone keeps it in the air. */
export class StarHeroRound implements Round {
  score = 0;
  lives = 3;
  level = 1;
  bat = { x: 600, width: 190 };
  heroes: Hero[] = [];
  bricks: Brick[] = [];
  gifts: Gift[] = [];
  #inARow = 0;
  #wideFor = 0;
  #seconds = 0;
  readonly #sparks = new Sparks();

  constructor(private readonly random: () => number = Math.random) {
    this.#build();
  }

  get isOver() {
    return this.lives <= 0;
  }

  get state() {
    return `${'❤'.repeat(Math.max(0, this.lives))} ★${this.level}`;
  }

  #build() {
    this.bricks = levels[(this.level - 1) % levels.length]!.flatMap((line, row) =>
      Array.from(line).flatMap((sign, column) => {
        const place = { x: firstBrick.x + column * brickSize.width, y: firstBrick.y + row * brickSize.height };
        return sign === '.' ? [] : { ...place, row, strength: sign === 'X' ? 2 : 1 };
      }),
    );
    this.gifts = [];
    this.heroes = [this.#newHero()];
  }

  #newHero = (): Hero => ({
    x: this.bat.x,
    y: batTop - heroRadius,
    speed: { x: 0, y: 0 },
    rests: restSeconds,
    trail: [],
  });

  get #speed() {
    return Math.min(760, 430 + 35 * this.level + 4 * this.#inARow);
  }

  step(seconds: number, controls: Controls) {
    this.#seconds += seconds;
    this.#sparks.step(seconds);
    this.#moveBat(seconds, controls);
    for (const hero of this.heroes) this.#fly(hero, seconds);
    this.heroes = this.heroes.filter(({ y }) => y < field.height + 60);
    this.#dropGifts(seconds);

    if (this.bricks.length === 0) {
      this.level++;
      this.score += 100;
      sounds.win();
      this.#build();
    } else if (this.heroes.length === 0) {
      this.lives--;
      this.#inARow = 0;
      sounds.lose();
      if (!this.isOver) this.heroes = [this.#newHero()];
    }
  }

  #moveBat(seconds: number, { finger, tilt }: Controls) {
    this.#wideFor = Math.max(0, this.#wideFor - seconds);
    this.bat.width += ((this.#wideFor > 0 ? 290 : 190) - this.bat.width) * Math.min(1, 8 * seconds);
    const wanted = finger?.x ?? 600 + 560 * tilt.x;
    const half = this.bat.width / 2;
    this.bat.x += (limit(wanted, half, field.width - half) - this.bat.x) * Math.min(1, 16 * seconds);
  }

  #fly(hero: Hero, seconds: number) {
    if (hero.rests > 0) {
      hero.rests -= seconds;
      hero.x = this.bat.x;
      if (hero.rests <= 0) this.#send(hero, 0.5 * (this.random() - 0.5));
      return;
    }
    hero.x += hero.speed.x * seconds;
    hero.y += hero.speed.y * seconds;
    hero.trail = [{ x: hero.x, y: hero.y }, ...hero.trail].slice(0, 40);

    if (hero.x < heroRadius || hero.x > field.width - heroRadius) {
      hero.x = limit(hero.x, heroRadius, field.width - heroRadius);
      hero.speed.x *= -1;
    }
    if (hero.y < heroRadius) {
      hero.y = heroRadius;
      hero.speed.y *= -1;
    }
    const offset = (hero.x - this.bat.x) / (this.bat.width / 2 + heroRadius);
    if (hero.speed.y > 0 && hero.y > batTop - heroRadius && hero.y < batTop + 30 && Math.abs(offset) <= 1) {
      this.#inARow = 0;
      sounds.bounce();
      hero.y = batTop - heroRadius;
      this.#send(hero, this.#help(hero, steepest * offset));
    }
    this.#hitBrick(hero);
  }

  /** The last bricks would take forever: the star flies a little more towards them than it should. */
  #help(hero: Hero, angle: number) {
    const last = this.bricks[0];
    if (!last || this.bricks.length > 4) return angle;
    const towards = Math.atan2(last.x + brickSize.width / 2 - hero.x, hero.y - last.y);
    return angle + 0.65 * (towards - angle);
  }

  /** Upwards, leaning by an angle */
  #send(hero: Hero, angle: number) {
    hero.speed = { x: this.#speed * Math.sin(angle), y: -this.#speed * Math.cos(angle) };
  }

  #hitBrick(hero: Hero) {
    const { width, height } = brickSize;
    for (const brick of this.bricks) {
      const [x, y] = [hero.x - brick.x - width / 2, hero.y - brick.y - height / 2];
      const [deepX, deepY] = [width / 2 + heroRadius - Math.abs(x), height / 2 + heroRadius - Math.abs(y)];
      if (deepX <= 0 || deepY <= 0) continue;
      // It comes back from the side that it has only just passed.
      if (deepX < deepY) hero.speed.x = Math.sign(x || 1) * Math.abs(hero.speed.x);
      else hero.speed.y = Math.sign(y || 1) * Math.abs(hero.speed.y);
      return this.#damage(brick);
    }
  }

  #damage(brick: Brick) {
    brick.strength--;
    const centre = { x: brick.x + brickSize.width / 2, y: brick.y + brickSize.height / 2 };
    sounds.ring(this.#inARow);
    if (brick.strength > 0) return;
    this.#inARow++;
    const gain = 10 * Math.min(5, this.#inARow);
    this.score += gain;
    this.#sparks.burst(centre, [brickColours[brick.row]!], 8, 200);
    if (this.#inARow > 1) this.#sparks.say(`+${gain}`, centre);
    this.bricks = this.bricks.filter((other) => other !== brick);
    if (this.random() < 0.13) this.gifts.push({ ...centre, kind: this.#pickGift() });
  }

  #pickGift(): GiftKind {
    const chance = this.random();
    if (chance < 0.12 && this.lives < 5) return 'life';
    return chance < 0.56 ? 'wide' : 'friends';
  }

  #dropGifts(seconds: number) {
    for (const gift of this.gifts) gift.y += 190 * seconds;
    const isCaught = ({ x, y }: Gift) =>
      y > batTop - 20 && y < batTop + 40 && Math.abs(x - this.bat.x) < this.bat.width / 2 + 20;
    for (const gift of this.gifts.filter(isCaught)) this.#take(gift);
    this.gifts = this.gifts.filter((gift) => gift.y < field.height + 40 && !isCaught(gift));
  }

  #take({ kind, x, y }: Gift) {
    sounds.ring(7);
    this.#sparks.burst({ x, y }, ['#ffd35a', '#fff'], 10);
    if (kind === 'wide') this.#wideFor = wideSeconds;
    if (kind === 'life') this.lives++;
    if (kind === 'friends') {
      for (const angle of [-0.5, 0.5]) {
        const friend = { ...this.#newHero(), rests: 0 };
        this.#send(friend, angle);
        this.heroes.push(friend);
      }
    }
  }

  draw(pen: Pen, view: View) {
    drawSky(pen, view, this.#seconds);
    for (const brick of this.bricks) drawBrick(pen, brick, brick.row, brick.strength);
    for (const gift of this.gifts) drawGift(pen, gift, gift.kind);
    drawBat(pen, { x: this.bat.x, y: batTop + 16 }, this.bat.width);
    for (const hero of this.heroes) drawHero(pen, hero, hero.trail, heroRadius, this.#seconds);
    this.#sparks.draw(pen);
  }
}
