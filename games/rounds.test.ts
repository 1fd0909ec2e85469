import { expect, test } from 'vitest';
import { leap } from './cat/level';
import { CatRound } from './cat/round';
import type { Controls } from './kit/controls';
import { distance, limit, seeded, type Point } from './kit/numbers';
import type { Round } from './kit/play_game';
import type { Maze } from './maze/maze';
import { MazeRound } from './maze/round';
import { SpaceFistRound } from './space_fist/round';
import { StarHeroRound } from './star_hero/round';

/** Plays until something is reached, or for as many seconds. What the player does is decided anew at every step. */
function play(round: Round, seconds: number, decide: () => Partial<Controls>, isReached = () => false) {
  let time = 0;
  for (; time < seconds && !round.isOver && !isReached(); time += 1 / 120) {
    const idle: Controls = {
      finger: undefined,
      tilt: { x: 0, y: 0 },
      steer: () => ({ x: 0, y: 0 }),
      takePunch: () => undefined,
    };
    round.step(1 / 120, { ...idle, ...decide() });
  }
  return time;
}

const towards = (from: Point, to: Point) => ({
  steer: () => ({ x: limit((to.x - from.x) / 30), y: limit((to.y - from.y) / 30) }),
});

test('whoever leaves a game alone loses it soon, but not at once', () => {
  for (const round of [new SpaceFistRound(seeded(1)), new StarHeroRound(seeded(1)), new MazeRound()]) {
    const seconds = play(round, 120, () => ({}));
    expect(seconds).toBeGreaterThan(5);
    expect(seconds).toBeLessThan(60);
  }
});

test('all rocks can be punched, and the friends among them spared', () => {
  const round = new SpaceFistRound(seeded(2));
  play(round, 90, () => {
    const next = round.rocks.toSorted((a, b) => a.nearness - b.nearness)[0];
    const isDue = next && next.nearness < 0.45 && next.kind !== 'friend';
    return isDue ? { tilt: { x: (next.target.x - 300) / 200, y: 0 }, takePunch: () => ({}) } : {};
  });
  expect(round.lives).toBe(3);
  expect(round.score).toBeGreaterThan(1000);
});

test('the star always comes back to the bat, and every level can be cleared', () => {
  const round = new StarHeroRound(seeded(3));
  const random = seeded(4);
  const seconds = play(
    round,
    900,
    () => {
      const lowest = round.heroes.toSorted((a, b) => b.y - a.y)[0]!;
      return { finger: { x: lowest.x + 100 * (random() - 0.5), y: 0 } };
    },
    () => round.level > 7,
  );
  expect(round.level).toBe(8);
  expect(seconds / 7).toBeLessThan(100);
});

test('each island can be reached from the last', () => {
  const round = new CatRound();
  let next = 0;
  let [day, speedBefore] = [1, 0];
  play(
    round,
    600,
    () => {
      const { cat, islands } = round;
      if (round.day !== day) [day, next] = [round.day, 0];
      const hasLeapt = speedBefore > 0 && cat.speed.y <= -leap.speed * 0.9;
      if (hasLeapt) next = islands.findIndex(({ x, width }) => Math.abs(x - cat.x) < width / 2 + 20) + 1;
      speedBefore = cat.speed.y;
      return towards(cat, islands[next] ?? islands.at(-1)!);
    },
    () => round.day > 12,
  );
  expect([round.day, round.lives]).toEqual([13, 3]);
});

test('all little hedgehogs can be fetched and brought home by daylight', () => {
  const round = new MazeRound();
  let next: Point | undefined;
  play(
    round,
    600,
    () => {
      const { maze, hidden, mother } = round;
      const here = [...maze.ways.keys()].toSorted((a, b) => distance(a, mother) - distance(b, mother))[0]!;
      if (!next || distance(here, mother) < 12) next = wayTo(maze, here, hidden[0] ?? maze.home);
      return towards(mother, next);
    },
    () => round.level > 4,
  );
  expect(round.level).toBe(5);
});

/** The next cell on the way */
function wayTo(maze: Maze, from: Point, to: Point): Point {
  const cameFrom = new Map<Point, Point>([[to, to]]);
  for (const cell of cameFrom.keys()) {
    for (const neighbour of maze.ways.get(cell)!) if (!cameFrom.has(neighbour)) cameFrom.set(neighbour, cell);
  }
  return cameFrom.get(from)!;
}
