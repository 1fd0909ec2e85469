import { backdrop, clay, oval, round, stamp, type Pen } from '../kit/clay';
import { seeded, type Point } from '../kit/numbers';
import type { View } from '../kit/stage';
import type { Maze } from './maze';

/** Sand between the hedges, and a meadow around them */
export function drawGround(pen: Pen, { left, top, width, height }: View, { hedges }: Maze) {
  pen.save();
  pen.translate(left, top);
  backdrop(pen, width, height, ['#5e8f62', '#7fae76']);
  pen.restore();
  const corners = hedges.flatMap(({ from, to }) => [from, to]);
  const [x, y] = [Math.min(...corners.map((corner) => corner.x)), Math.min(...corners.map((corner) => corner.y))];
  pen.fillStyle = '#f0dab0';
  pen.fillRect(
    x,
    y,
    Math.max(...corners.map((corner) => corner.x)) - x,
    Math.max(...corners.map((corner) => corner.y)) - y,
  );
}

const hedgeShapes = new WeakMap<Maze, { line: Path2D; leaves: Path2D }>();

function shapesOf(maze: Maze, width: number) {
  let shapes = hedgeShapes.get(maze);
  if (!shapes) {
    shapes = { line: new Path2D(), leaves: new Path2D() };
    const random = seeded(maze.hedges.length);
    for (const { from, to } of maze.hedges) {
      shapes.line.moveTo(from.x, from.y);
      shapes.line.lineTo(to.x, to.y);
      const count = Math.hypot(to.x - from.x, to.y - from.y) / (width * 0.42);
      for (let leaf = 0; leaf <= count; leaf++) {
        const [x, y] = [from.x + ((to.x - from.x) * leaf) / count, from.y + ((to.y - from.y) * leaf) / count];
        const off = () => (random() - 0.5) * width * 0.7;
        shapes.leaves.addPath(oval(x + off(), y + off() - 2, width * (0.12 + 0.1 * random())));
      }
    }
    hedgeShapes.set(maze, shapes);
  }
  return shapes;
}

/** Green hedges with a shadow to the lower right */
export function drawHedges(pen: Pen, maze: Maze, width: number) {
  const { line, leaves } = shapesOf(maze, width);
  pen.save();
  pen.lineCap = 'round';
  const stroke = (colour: string, lineWidth: number, x: number, y: number) => {
    pen.save();
    pen.translate(x, y);
    pen.strokeStyle = colour;
    pen.lineWidth = lineWidth;
    pen.stroke(line);
    pen.restore();
  };
  stroke('rgb(110 80 40 / 28%)', width, 5, 9);
  stroke('#2f6b48', width, 0, 3);
  stroke('#4f9466', width * 0.86, 0, -1);
  pen.fillStyle = 'rgb(135 196 146 / 75%)';
  pen.fill(leaves);
  pen.restore();
}

export function drawHouse(pen: Pen, { x, y }: Point, cell: number) {
  stamp(pen, 'house', 60, paintHouse, { x, y: y - cell * 0.04, scale: cell / 150 });
}

function paintHouse(pen: Pen) {
  clay(pen, round(-36, -12, 72, 58, 6), '#dcdad8', 7);
  pen.fillStyle = '#6b3a2b';
  pen.fill(round(-13, 16, 26, 30, 12));
  pen.fillStyle = '#ffdf85';
  pen.fill(oval(0, -2, 9));
  const roof = new Path2D();
  roof.moveTo(-50, -8);
  roof.lineTo(0, -52);
  roof.lineTo(50, -8);
  roof.lineTo(38, 2);
  roof.lineTo(0, -28);
  roof.lineTo(-38, 2);
  roof.closePath();
  clay(pen, roof, '#e2543f', 5);
}

/** From above, looking the way it walks. The mother wears a bow. */
export const drawHedgehog = (pen: Pen, at: Point, radius: number, angle: number, isMother = false) =>
  stamp(pen, isMother ? 'mother' : 'little', 75, (inner) => paintHedgehog(inner, isMother), {
    x: at.x,
    y: at.y,
    angle,
    scale: radius / 50,
  });

function paintHedgehog(pen: Pen, isMother: boolean) {
  pen.fillStyle = 'rgb(110 80 40 / 30%)';
  pen.fill(oval(-2, 8, 54, 44));
  clay(pen, oval(30, 0, 28, 24), '#f1dfc8', 7);
  pen.fillStyle = '#22252b';
  for (const side of [-1, 1]) pen.fill(oval(38, side * 12, 4.5));
  pen.fill(oval(58, 0, 6));

  clay(pen, oval(-8, 0, 44, 42), '#6f5348', 9);
  for (let ring = 0; ring < 4; ring++) {
    const count = 22 - ring * 5;
    for (let spine = 0; spine < count; spine++) {
      const angle = (spine / count) * 2 * Math.PI + ring * 0.5;
      const length = 49 - ring * 11;
      if (ring === 0 && Math.abs(Math.atan2(Math.sin(angle), Math.cos(angle))) < 0.75) continue; // The face stays free.
      paintSpine(pen, -8 + length * Math.cos(angle), length * Math.sin(angle), angle);
    }
  }
  if (!isMother) return;
  for (const side of [-1, 1]) clay(pen, oval(20, side * 12, 9, 12), '#e0303c', 4);
  clay(pen, oval(20, 0, 6), '#f08a50', 3);
}

function paintSpine(pen: Pen, x: number, y: number, angle: number) {
  pen.save();
  pen.translate(x, y);
  pen.rotate(angle);
  pen.beginPath();
  pen.moveTo(-12, -5);
  pen.lineTo(7, 0);
  pen.lineTo(-12, 5);
  pen.fillStyle = '#a58875';
  pen.fill();
  pen.restore();
}

/** Darkness from 0 to 1. Around the hedgehog something can still be seen, and the window shines. */
export function drawNight(pen: Pen, { left, top, width, height }: View, mother: Point, home: Point, dark: number) {
  if (dark === 0) return;
  const sight = pen.createRadialGradient(mother.x, mother.y, 60, mother.x, mother.y, 420);
  sight.addColorStop(0, 'rgb(24 28 66 / 0%)');
  sight.addColorStop(1, `rgb(24 28 66 / ${Math.round(dark * 88)}%)`);
  pen.fillStyle = sight;
  pen.fillRect(left, top, width, height);
  const window = pen.createRadialGradient(home.x, home.y, 4, home.x, home.y, 110);
  window.addColorStop(0, `rgb(255 214 120 / ${Math.round(dark * 60)}%)`);
  window.addColorStop(1, 'rgb(255 214 120 / 0%)');
  pen.fillStyle = window;
  pen.fill(oval(home.x, home.y, 110));
}
