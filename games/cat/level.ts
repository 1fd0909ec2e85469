import { pick, seeded, type Point } from '../kit/numbers';

export const field = { width: 1200, height: 600 };

/** Units a second. The cat leaps by itself; players only choose where it comes down. */
export const leap = { gravity: 1700, speed: 830, springSpeed: 1130, running: 430 };

export type IslandKind = 'firm' | 'drifting' | 'crumbling' | 'spring';

export interface Island extends Point {
  kind: IslandKind;
  width: number;
  /** Where it stood at first; it may drift around that. */
  home: Point;
  /** Since the cat stepped on one that crumbles */
  crumblesFor?: number;
}

const kindsByDay: IslandKind[][] = [
  ['firm'],
  ['firm', 'firm', 'drifting'],
  ['firm', 'drifting', 'crumbling'],
  ['firm', 'drifting', 'crumbling', 'spring'],
];

/** A day's way from island to island, the same at every try. Each lies within a leap of the last. */
export function buildLevel(day: number) {
  const random = seeded(day);
  const kinds = kindsByDay[Math.min(day, kindsByDay.length) - 1]!;
  const islands: Island[] = [];
  const stars: Point[] = [];
  const add = (x: number, y: number, width: number, kind: IslandKind) =>
    islands.push({ x, y, width, kind, home: { x, y } });

  add(220, 470, 300, 'firm');
  const count = 7 + 2 * Math.min(day, 8);
  for (let index = 0; index < count; index++) {
    const last = islands.at(-1)!;
    const isLast = index === count - 1;
    // Never two in a row that may drop the cat.
    const kind = isLast || last.kind !== 'firm' ? 'firm' : pick(kinds, random);
    const width = isLast ? 320 : 130 + 90 * random() - Math.min(30, 4 * day);
    const gap = 70 + (60 + 10 * Math.min(day, 6)) * random();
    const x = last.x + last.width / 2 + gap + width / 2;
    const y = Math.min(500, Math.max(300, last.y + 190 * (random() - 0.5)));
    add(x, y, width, kind);
    stars.push({ x: (last.x + x) / 2, y: Math.min(last.y, y) - 150 });
    if (random() < 0.5) stars.push({ x, y: y - 110 });
  }
  return { islands, stars };
}
