import { backdrop, clay, eyes, oval, paintStar, round, stamp, type Pen } from '../kit/clay';
import { seeded, type Point } from '../kit/numbers';
import type { View } from '../kit/stage';
import { brickSize, field } from './levels';

export const brickColours = ['#d02f3e', '#d85845', '#dd8450', '#e2a93a', '#e6d8c2'];

const random = seeded(3);
const stars = Array.from({ length: 70 }, () => ({ x: random(), y: random(), size: 1 + 2 * random() }));

/** Night around the field, whose walls shine a little. */
export function drawSky(pen: Pen, { left, top, width, height }: View, seconds: number) {
  pen.save();
  pen.translate(left, top);
  backdrop(pen, width, height, ['#27315f', '#46578f', '#2b3568']);
  pen.fillStyle = '#fff';
  stars.forEach(({ x, y, size }, index) => {
    pen.globalAlpha = 0.35 + 0.3 * Math.sin(seconds * 2 + index);
    pen.fillRect(x * width, y * height, size, size);
  });
  pen.restore();
  pen.fillStyle = 'rgb(255 255 255 / 12%)';
  pen.fillRect(-6, top, 6, height);
  pen.fillRect(field.width, top, 6, height);
}

const { width, height } = brickSize;

export function drawBrick(pen: Pen, { x, y }: Point, row: number, strength: number) {
  stamp(pen, `brick ${row} ${strength}`, 50, (inner) => paintBrick(inner, brickColours[row]!, strength > 1), {
    x: x + width / 2,
    y: y + height / 2,
  });
}

function paintBrick(pen: Pen, colour: string, isStrong: boolean) {
  clay(pen, round(2 - width / 2, 2 - height / 2, width - 4, height - 4, 11), colour, 6);
  if (!isStrong) return;
  pen.strokeStyle = 'rgb(255 255 255 / 75%)';
  pen.lineWidth = 3;
  pen.stroke(round(9 - width / 2, 9 - height / 2, width - 18, height - 18, 6));
}

/** A dumb-bell with red ends. The ends keep their size when the bar grows. */
export function drawBat(pen: Pen, { x, y }: Point, batWidth: number) {
  pen.fillStyle = '#ecebee';
  pen.fillRect(x - batWidth / 2 + 40, y - 12, batWidth - 80, 24);
  pen.fillStyle = 'rgb(40 40 70 / 30%)';
  pen.fillRect(x - batWidth / 2 + 40, y + 2, batWidth - 80, 10);
  for (const side of [-1, 1]) stamp(pen, 'weight', 40, paintWeight, { x: x + side * (batWidth / 2 - 34), y });
}

const paintWeight = (pen: Pen) => clay(pen, round(-34, -17, 68, 34, 17), '#e6533f', 7);

export function drawHero(pen: Pen, at: Point, trail: readonly Point[], radius: number, seconds: number) {
  pen.fillStyle = '#fff';
  for (let index = 8; index < trail.length; index += 6) {
    pen.globalAlpha = 0.24 * (1 - index / trail.length);
    pen.fill(oval(trail[index]!.x, trail[index]!.y, radius * (1 - index / trail.length)));
  }
  pen.globalAlpha = 1;
  stamp(pen, 'hero', 60, paintHero, {
    x: at.x,
    y: at.y,
    scale: (radius * 1.25) / 50,
    angle: Math.sin(seconds * 5) * 0.35,
  });
}

function paintHero(pen: Pen) {
  paintStar(pen, 56);
  eyes(pen, 0, -4, 12, 7);
  pen.strokeStyle = '#6a2a20';
  pen.lineWidth = 3.5;
  pen.lineCap = 'round';
  pen.beginPath();
  pen.arc(0, 4, 11, 0.4, Math.PI - 0.4);
  pen.stroke();
}

export type GiftKind = 'wide' | 'friends' | 'life';
const giftSigns: Record<GiftKind, string> = { wide: '↔', friends: '★', life: '❤' };
const giftColours: Record<GiftKind, string> = { wide: '#3aa794', friends: '#e2a93a', life: '#e0475a' };

export const drawGift = (pen: Pen, at: Point, kind: GiftKind) =>
  stamp(pen, kind, 30, (inner) => paintGift(inner, kind), at);

function paintGift(pen: Pen, kind: GiftKind) {
  clay(pen, oval(0, 0, 24), giftColours[kind], 7);
  pen.fillStyle = '#fff';
  pen.font = '800 26px system-ui, sans-serif';
  pen.textAlign = 'center';
  pen.textBaseline = 'middle';
  pen.fillText(giftSigns[kind], 0, 2);
}
