import { clay, eyes, oval, paintStar, round, stamp, type Pen } from '../kit/clay';
import { seeded, type Point } from '../kit/numbers';
import type { View } from '../kit/stage';

export type RockKind = 'rock' | 'moon' | 'star' | 'friend';

export const rockColours: Record<RockKind, string[]> = {
  rock: ['#a49bb4', '#7d7390', '#ffc14d'],
  moon: ['#b7aec9', '#887e9d', '#ff8b51'],
  star: ['#ffd35a', '#f0b030', '#fff'],
  friend: ['#7fd6c2', '#4ba896', '#fff'],
};

const stars = Array.from({ length: 90 }, seeded(7)).map((value, index) => ({
  angle: value * 2 * Math.PI,
  distance: (index * 61) % 900,
  size: 1 + ((index * 7) % 4) * 0.6,
}));

/** Violet space with rays from where the rocks come, and stars that fly by. */
export function drawSpace(pen: Pen, { left, top, width, height }: View, horizon: Point, seconds: number) {
  const glow = pen.createRadialGradient(horizon.x, horizon.y, 10, horizon.x, horizon.y, 800);
  ['#f08060', '#a34666', '#5f2c66', '#2f1b45'].forEach((colour, index) => glow.addColorStop(index / 3, colour));
  pen.fillStyle = glow;
  pen.fillRect(left, top, width, height);

  pen.save();
  pen.translate(horizon.x, horizon.y);
  pen.fillStyle = 'rgb(255 190 170 / 9%)';
  for (let ray = 0; ray < 12; ray++) {
    const angle = (ray / 12) * 2 * Math.PI + seconds * 0.03;
    pen.beginPath();
    pen.moveTo(0, 0);
    pen.lineTo(1400 * Math.cos(angle), 1400 * Math.sin(angle));
    pen.lineTo(1400 * Math.cos(angle + 0.09), 1400 * Math.sin(angle + 0.09));
    pen.fill();
  }
  pen.fillStyle = '#fff';
  for (const { angle, distance, size } of stars) {
    const away = (distance + seconds * 90) % 900;
    pen.globalAlpha = Math.min(0.8, away / 400);
    pen.fillRect(away * Math.cos(angle), away * Math.sin(angle), size + away / 400, size + away / 400);
  }
  pen.restore();
}

/** `reach` goes from 1, where a punch first gets it, to 0. */
export function drawRock(
  pen: Pen,
  { kind, spin }: { kind: RockKind; spin: number },
  at: Point,
  size: number,
  reach: number | undefined,
) {
  stamp(pen, kind, 110, paintings[kind], {
    ...at,
    scale: size / 100,
    angle: kind === 'friend' ? Math.sin(spin) * 0.2 : spin * 0.5,
  });
  if (reach === undefined) return;
  pen.strokeStyle = kind === 'friend' ? '#7fe8cf' : reach < 0.4 ? '#ffd35a' : 'rgb(255 255 255 / 70%)';
  pen.lineWidth = 5;
  pen.beginPath();
  pen.arc(at.x, at.y, size * (1.1 + 0.7 * reach), 0, 2 * Math.PI);
  pen.stroke();
}

const craters = (pen: Pen, places: readonly [x: number, y: number, size: number][]) => {
  for (const [x, y, size] of places) {
    pen.fillStyle = 'rgb(50 35 75 / 38%)';
    pen.fill(oval(x, y, size));
    pen.fillStyle = 'rgb(190 180 210 / 55%)';
    pen.fill(oval(x + size * 0.12, y + size * 0.22, size * 0.78));
  }
};

const paintings: Record<RockKind, (pen: Pen) => void> = {
  rock(pen) {
    const shape = new Path2D();
    const edges = [92, 100, 84, 98, 90, 102, 86, 96];
    edges.forEach((radius, index) => {
      const next = edges[(index + 1) % edges.length]!;
      const at = (corner: number, length: number) =>
        [length * Math.cos((corner / 4) * Math.PI), length * Math.sin((corner / 4) * Math.PI)] as const;
      if (index === 0) shape.moveTo(...at(-0.5, (radius + edges.at(-1)!) / 2));
      shape.quadraticCurveTo(...at(index, radius * 1.08), ...at(index + 0.5, (radius + next) / 2));
    });
    clay(pen, shape, '#9085a3', 16);
    craters(pen, [
      [-30, -28, 24],
      [38, 18, 17],
      [-20, 45, 13],
    ]);
  },
  moon(pen) {
    clay(pen, oval(0, 0, 98), '#b1a8c4', 18);
    craters(pen, [
      [-28, -22, 34],
      [48, -42, 17],
      [42, 36, 23],
      [-34, 56, 12],
    ]);
  },
  star: (pen) => paintStar(pen, 98),
  /** A small satellite on its way home: not to be punched. */
  friend(pen) {
    for (const side of [-1, 1]) clay(pen, round(side * 70 - 32, -26, 64, 52, 10), '#4a7fc4', 6);
    clay(pen, oval(0, 0, 52), '#7fd6c2', 12);
    eyes(pen, 0, -6, 17, 9);
    pen.strokeStyle = '#2c5c52';
    pen.lineWidth = 5;
    pen.lineCap = 'round';
    pen.beginPath();
    pen.arc(0, 8, 15, 0.3, Math.PI - 0.3);
    pen.stroke();
  },
};

/** A boxing glove on the arm of a spacesuit, which reaches down to the edge of the screen. */
export function drawGlove(pen: Pen, at: Point, depth: number) {
  const scale = 1 - 0.34 * depth;
  const shoulder = { x: 300 + (at.x - 300) * 0.4, y: 1420 };
  const angle = Math.atan2(at.x - shoulder.x, shoulder.y - at.y);
  for (let ring = 18; ring >= 1; ring--) {
    const part = ring / 18;
    const place = { x: at.x + (shoulder.x - at.x) * part, y: at.y + 60 * scale + (shoulder.y - at.y) * part };
    const isBand = ring === 1;
    stamp(pen, isBand ? 'band' : 'sleeve', 100, (inner) => paintSleeve(inner, isBand), {
      ...place,
      angle,
      scale: scale + (1.15 - scale) * part,
    });
  }
  stamp(pen, 'glove', 150, paintGlove, { ...at, angle, scale });
}

const paintSleeve = (pen: Pen, isBand: boolean) =>
  clay(pen, round(-68, -34, 136, 68, 34), isBand ? '#3a3d45' : '#e9e7ea', 12);

function paintGlove(pen: Pen) {
  const hand = new Path2D();
  hand.moveTo(-62, 92);
  hand.bezierCurveTo(-120, 30, -124, -112, 0, -116);
  hand.bezierCurveTo(124, -112, 120, 30, 62, 92);
  hand.quadraticCurveTo(0, 112, -62, 92);
  clay(pen, hand, '#e8483f', 20);
  pen.save();
  pen.rotate(0.22);
  clay(pen, round(-96, -42, 60, 112, 30), '#ee5d49', 12);
  pen.restore();
  pen.fillStyle = 'rgb(255 255 255 / 34%)';
  pen.fill(oval(-18, -84, 46, 12, -0.15));
}
