import type { Pen } from '../kit/clay';
import type { Controls } from '../kit/controls';
import { distance, limit, type Point } from '../kit/numbers';
import type { Round } from '../kit/play_game';
import { sounds } from '../kit/sounds';
import { Sparks } from '../kit/sparks';
import type { View } from '../kit/stage';
import { buildMaze, type Hedge, type Maze } from './maze';
import { drawGround, drawHedgehog, drawHedges, drawHouse, drawNight } from './pictures';

const firstDaySeconds = 40;
const longestDaySeconds = 60;
const duskSeconds = 18;

/** Rolling, in units and seconds */
const [push, drag] = [1150, 2.6];

/** A hedgehog looks for her little ones in a maze and brings them home before night falls. */
export class MazeRound implements Round {
  score = 0;
  level = 1;
  /** Seconds of daylight */
  daylight = firstDaySeconds;
  maze!: Maze;
  mother!: Point & { speed: Point; angle: number };
  hidden: Point[] = [];
  followers = 0;
  /** Where the mother has been, the newest first, a step apart */
  #trail: Point[] = [];
  #seconds = 0;
  readonly #sparks = new Sparks();

  constructor() {
    this.#begin();
  }

  get isOver() {
    return this.daylight <= 0;
  }

  get state() {
    return `☀ ${Math.ceil(Math.max(0, this.daylight))} ★${this.level}`;
  }

  get radius() {
    return this.maze.cell * 0.25;
  }

  get hedgeWidth() {
    return this.maze.cell * 0.2;
  }

  #begin() {
    this.maze = buildMaze(this.level);
    this.mother = { ...this.maze.start, speed: { x: 0, y: 0 }, angle: 0 };
    this.hidden = this.maze.deadEnds.slice(0, Math.min(5, 1 + this.level));
    this.followers = 0;
    this.#trail = [];
  }

  step(seconds: number, controls: Controls) {
    this.#seconds += seconds;
    this.daylight -= seconds;
    this.#sparks.step(seconds);
    this.#roll(seconds, controls.steer(this.mother));
    this.#find();
    if (distance(this.mother, this.maze.home) < this.maze.cell * 0.34) this.#comeHome();
    if (this.isOver) sounds.lose();
  }

  #roll(seconds: number, steer: Point) {
    const { mother } = this;
    const { speed } = mother;
    const slower = Math.exp(-drag * seconds);
    speed.x = (speed.x + steer.x * push * seconds) * slower;
    speed.y = (speed.y + steer.y * push * seconds) * slower;
    mother.x += speed.x * seconds;
    mother.y += speed.y * seconds;
    for (const hedge of this.maze.hedges) this.#keepOut(hedge);
    if (Math.hypot(speed.x, speed.y) > 12) mother.angle = Math.atan2(speed.y, speed.x);

    const last = this.#trail[0];
    if (!last || distance(last, mother) > 6) this.#trail = [{ x: mother.x, y: mother.y }, ...this.#trail].slice(0, 120);
  }

  #keepOut({ from, to }: Hedge) {
    const { mother } = this;
    const along = { x: to.x - from.x, y: to.y - from.y };
    const part =
      ((mother.x - from.x) * along.x + (mother.y - from.y) * along.y) / (along.x * along.x + along.y * along.y);
    const nearest = { x: from.x + along.x * limit(part, 0, 1), y: from.y + along.y * limit(part, 0, 1) };
    const away = distance(mother, nearest);
    const overlap = this.radius + this.hedgeWidth / 2 - away;
    if (overlap <= 0 || away === 0) return;

    const normal = { x: (mother.x - nearest.x) / away, y: (mother.y - nearest.y) / away };
    mother.x += normal.x * overlap;
    mother.y += normal.y * overlap;
    const into = mother.speed.x * normal.x + mother.speed.y * normal.y;
    if (into >= 0) return;
    mother.speed.x -= 1.25 * into * normal.x;
    mother.speed.y -= 1.25 * into * normal.y;
  }

  #find() {
    const found = this.hidden.filter((little) => distance(little, this.mother) < this.radius * 1.9);
    for (const little of found) {
      this.followers++;
      this.score += 20;
      sounds.ring(this.followers);
      this.#sparks.say('+20', little, '#d2552f');
      this.#sparks.burst(little, ['#e0475a', '#ffd35a'], 8, 150);
    }
    if (found.length > 0) this.hidden = this.hidden.filter((little) => !found.includes(little));
  }

  /** Each little one at home is worth points, and daylight for the next maze. */
  #comeHome() {
    const isWhole = this.hidden.length === 0;
    this.score += 50 + 30 * this.followers + (isWhole ? 50 : 0);
    this.daylight = Math.min(longestDaySeconds, this.daylight + 14 + 6 * this.followers);
    sounds.win();
    this.level++;
    this.#begin();
  }

  draw(pen: Pen, view: View) {
    const { maze, mother, radius } = this;
    drawGround(pen, view, maze);
    drawHouse(pen, maze.home, maze.cell);
    const little = radius * 0.62;
    for (const place of this.hidden) {
      drawHedgehog(pen, { x: place.x, y: place.y + 3 * Math.sin(this.#seconds * 6 + place.x) }, little, Math.PI / 2);
    }
    for (let index = this.followers; index >= 1; index--) {
      const behind = Math.round((radius * 0.5 + index * little * 1.9) / 6);
      const [place, ahead] = [this.#trail[behind], this.#trail[behind - 2]];
      if (place && ahead) drawHedgehog(pen, place, little, Math.atan2(ahead.y - place.y, ahead.x - place.x));
    }
    drawHedgehog(pen, mother, radius * 1.15, mother.angle, true);
    drawHedges(pen, maze, this.hedgeWidth);
    drawNight(pen, view, mother, maze.home, limit(1 - this.daylight / duskSeconds, 0, 1));
    this.#sparks.draw(pen);
  }
}
