import { backdrop, clay, eyes, oval, paintStar, round, stamp, type Pen } from '../kit/clay';
import type { Point } from '../kit/numbers';
import type { View } from '../kit/stage';
import type { Island, IslandKind } from './level';

/** Evening, with clouds that lie further away than the islands. */
export function drawSky(pen: Pen, { left, top, width, height }: View, camera: number) {
  pen.save();
  pen.translate(left, top);
  backdrop(pen, width, height, ['#8fb6c4', '#f3cba6', '#fbd9bd']);
  const way = width + 400;
  for (let cloud = 0; cloud < 7; cloud++) {
    const depth = 0.12 + 0.06 * (cloud % 3);
    const x = ((((cloud * 331 - camera * depth) % way) + way) % way) - 200;
    stamp(pen, 'cloud', 130, paintCloud, { x, y: height * (0.16 + 0.12 * ((cloud * 3) % 7)), scale: 0.6 + depth * 2 });
  }
  pen.restore();
}

function paintCloud(pen: Pen) {
  pen.fillStyle = 'rgb(255 255 255 / 42%)';
  const cloud = round(-110, 0, 220, 50, 25);
  cloud.addPath(oval(-40, 0, 46));
  cloud.addPath(oval(28, -12, 58));
  pen.fill(cloud);
}

const grass: Record<IslandKind, string> = {
  firm: '#86b57e',
  drifting: '#7fb5c4',
  crumbling: '#c9a56b',
  spring: '#e58aa0',
};

export function drawIsland(pen: Pen, island: Island) {
  const { kind, width, x, y, crumblesFor = 0 } = island;
  const tremble = crumblesFor > 0 ? 3 * Math.sin(crumblesFor * 90) : 0;
  const size = Math.round(width / 10) * 10; // Few sizes, few pictures
  stamp(pen, `${kind} ${size}`, 180, (inner) => paintIsland(inner, size, kind), { x: x + tremble, y: y + 60 });
}

function paintIsland(pen: Pen, width: number, kind: IslandKind) {
  const half = width / 2;
  const earth = new Path2D();
  earth.moveTo(-half + 14, -44);
  earth.bezierCurveTo(-half + 20, 10, -half * 0.5, 0, -half * 0.36, 40);
  earth.bezierCurveTo(-half * 0.2, 92, half * 0.3, 92, half * 0.4, 38);
  earth.bezierCurveTo(half * 0.56, 0, half - 18, 14, half - 14, -44);
  clay(pen, earth, '#99705a', 12);
  clay(pen, round(-half, -64, width, 34, 17), grass[kind], 8);
  if (kind !== 'spring') return;
  pen.strokeStyle = '#fff';
  pen.lineWidth = 6;
  pen.lineCap = 'round';
  pen.beginPath();
  for (const side of [-1, 0, 1]) {
    pen.moveTo(side * 26 - 9, -42);
    pen.lineTo(side * 26, -52);
    pen.lineTo(side * 26 + 9, -42);
  }
  pen.stroke();
}

export const drawStar = (pen: Pen, { x, y }: Point, seconds: number) =>
  stamp(pen, 'star', 30, (inner) => paintStar(inner, 27), {
    x,
    y: y + 5 * Math.sin(seconds * 3 + x),
    angle: 0.2 * Math.sin(seconds * 2 + x),
  });

export function drawFlag(pen: Pen, { x, y }: Island, seconds: number) {
  pen.fillStyle = '#eceae8';
  pen.fillRect(x + 60, y - 170, 9, 180);
  pen.fillStyle = '#dd3f3b';
  pen.beginPath();
  pen.moveTo(x + 69, y - 168);
  pen.quadraticCurveTo(x + 110, y - 160 + 8 * Math.sin(seconds * 5), x + 156, y - 134);
  pen.quadraticCurveTo(x + 110, y - 122 + 6 * Math.sin(seconds * 5), x + 69, y - 96);
  pen.fill();
}

/** `feet` is where it stands. It stretches as it rises and lands a little flat. */
export function drawCat(pen: Pen, feet: Point, speed: Point) {
  const stretch = 1 + Math.min(0.16, Math.abs(speed.y) / 6000);
  stamp(pen, speed.y < 0 ? 'cat up' : 'cat down', 90, (inner) => paintCat(inner, speed.y < 0), {
    x: feet.x,
    y: feet.y - 62,
    angle: speed.x / 2600,
    scale: 1 / stretch,
    scaleY: stretch,
  });
}

const fur = '#e8934a';

function limb(pen: Pen, fromX: number, fromY: number, toX: number, toY: number) {
  const length = Math.hypot(toX - fromX, toY - fromY);
  pen.save();
  pen.translate(fromX, fromY);
  pen.rotate(Math.atan2(toY - fromY, toX - fromX));
  clay(pen, round(-11, -11, length + 22, 22, 11), fur, 5);
  pen.restore();
}

function paintCat(pen: Pen, isRising: boolean) {
  const arms = isRising ? -22 : 18;
  pen.strokeStyle = fur;
  pen.lineWidth = 13;
  pen.lineCap = 'round';
  pen.beginPath();
  pen.moveTo(18, 34);
  pen.bezierCurveTo(70, 48, 62, 6, 72, -6);
  pen.stroke();
  pen.strokeStyle = '#f6f1ec';
  pen.beginPath();
  pen.moveTo(70, -1);
  pen.lineTo(72, -8);
  pen.stroke();

  for (const side of [-1, 1]) {
    limb(pen, side * 18, 6, side * 46, arms * 0.6);
    limb(pen, side * 14, 36, side * (isRising ? 22 : 38), isRising ? 56 : 48);
  }
  clay(pen, oval(0, 22, 28, 30), fur, 8);
  pen.fillStyle = '#f6e9dc';
  pen.fill(oval(0, 26, 14, 19));

  for (const side of [-1, 1]) {
    const ear = new Path2D();
    ear.moveTo(side * 38, -44);
    ear.quadraticCurveTo(side * 40, -80, side * 32, -84);
    ear.quadraticCurveTo(side * 20, -78, side * 8, -58);
    clay(pen, ear, fur, 4);
  }
  clay(pen, oval(0, -32, 43, 34), fur, 10);
  pen.strokeStyle = '#cf6f2c';
  pen.lineWidth = 5;
  pen.beginPath();
  for (const stripe of [-1, 0, 1]) {
    pen.moveTo(stripe * 11, -62);
    pen.lineTo(stripe * 10, -51);
  }
  pen.stroke();
  pen.fillStyle = '#f6e9dc';
  pen.fill(oval(0, -18, 19, 13));
  eyes(pen, 0, -36, 17, 8);
  pen.fillStyle = '#c9414a';
  pen.fill(oval(0, -24, 5, 3.6));
  clay(pen, round(-30, -4, 60, 15, 7), '#dd4a3f', 5);
  clay(pen, round(-26, 2, 16, 30, 7), '#e25a45', 4);
}
