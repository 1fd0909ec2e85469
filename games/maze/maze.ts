import { pick, seeded, type Point } from '../kit/numbers';

export const field = { width: 1200, height: 600 };
/** The strip above it belongs to the score. */
const ground = { left: 20, top: 92, width: 1160, height: 480 };

export interface Hedge {
  from: Point;
  to: Point;
}

export interface Maze {
  /** Side of a cell */
  cell: number;
  /** From the middle of each cell to those that can be reached from it */
  ways: Map<Point, Point[]>;
  hedges: Hedge[];
  start: Point;
  home: Point;
  /** Where the ways end: the little ones hide there. */
  deadEnds: Point[];
}

/** The same level has the same maze at every try. There is one way from each cell to every other. */
export function buildMaze(level: number): Maze {
  const random = seeded(level * 17);
  const rows = Math.min(6, 2 + level);
  const cell = ground.height / rows;
  const columns = Math.floor(ground.width / cell);
  const left = ground.left + (ground.width - columns * cell) / 2;
  const corner = (column: number, row: number): Point => ({ x: left + column * cell, y: ground.top + row * cell });
  const cells = Array.from({ length: columns }, (_, column) =>
    Array.from({ length: rows }, (__, row) => corner(column + 0.5, row + 0.5)),
  );
  const ways = carve(cells, random);

  const hedges: Hedge[] = [
    { from: corner(0, 0), to: corner(columns, 0) },
    { from: corner(0, 0), to: corner(0, rows) },
  ];
  cells.forEach((line, column) =>
    line.forEach((here, row) => {
      const isClosed = (next: Point | undefined) => !next || !ways.get(here)!.includes(next);
      const end = corner(column + 1, row + 1);
      if (isClosed(cells[column + 1]?.[row])) hedges.push({ from: corner(column + 1, row), to: end });
      if (isClosed(line[row + 1])) hedges.push({ from: corner(column, row + 1), to: end });
    }),
  );

  const [start, home] = [pick(cells[0]!, random), pick(cells.at(-1)!, random)];
  const deadEnds = [...ways.keys()].filter((here) => ways.get(here)!.length === 1 && here !== start && here !== home);
  return { cell, ways, hedges, start, home, deadEnds };
}

/** Digs on from the newest cell as long as it has untouched neighbours, then from the one before. */
function carve(cells: readonly (readonly Point[])[], random: () => number) {
  const ways = new Map<Point, Point[]>([[cells[0]![0]!, []]]);
  const path: [column: number, row: number][] = [[0, 0]];
  while (path.length > 0) {
    const [column, row] = path.at(-1)!;
    const neighbours: typeof path = [
      [column + 1, row],
      [column - 1, row],
      [column, row + 1],
      [column, row - 1],
    ];
    const untouched = neighbours.filter(([x, y]) => cells[x]?.[y] && !ways.has(cells[x][y]));
    if (untouched.length === 0) {
      path.pop();
      continue;
    }
    const next = pick(untouched, random);
    const [here, there] = [cells[column]![row]!, cells[next[0]]![next[1]]!];
    ways.get(here)!.push(there);
    ways.set(there, [here]);
    path.push(next);
  }
  return ways;
}
