/** The look of all games: soft clay under a light from above. Such pictures are drawn once and then only copied. */

export type Pen = CanvasRenderingContext2D | OffscreenCanvasRenderingContext2D;

/** Pixels of the screen for one unit of a game. Set whenever the screen changes. */
let density = 1;
const pictures = new Map<string, OffscreenCanvas>();

export function setDensity(pixels: number) {
  if (pixels === density) return;
  density = pixels;
  pictures.clear();
}

interface Place {
  x: number;
  y: number;
  angle?: number;
  scale?: number;
  /** A second one for the height, for what is squashed */
  scaleY?: number;
  alpha?: number;
}

/**
 * Puts a picture around a place. `paint` draws it around the point 0, 0, no further than `reach` each way, and is only
 * called when there is no picture of that name yet.
 */
export function stamp(pen: Pen, name: string, reach: number, paint: (pen: Pen) => void, place: Place) {
  let picture = pictures.get(name);
  if (!picture) {
    const side = Math.ceil(2 * reach * density);
    picture = new OffscreenCanvas(side, side);
    const inner = picture.getContext('2d')!;
    inner.scale(density, density);
    inner.translate(reach, reach);
    paint(inner);
    pictures.set(name, picture);
  }
  const { x, y, angle = 0, scale = 1, scaleY = scale, alpha = 1 } = place;
  pen.save();
  pen.globalAlpha *= alpha;
  pen.translate(x, y);
  pen.rotate(angle);
  pen.scale(scale, scaleY);
  pen.drawImage(picture, -reach, -reach, 2 * reach, 2 * reach);
  pen.restore();
}

/** Fills a shape as if it were made of clay: light on its upper edge, shade on its lower one. */
export function clay(pen: Pen, shape: Path2D, colour: string, depth = 7) {
  pen.save();
  pen.fillStyle = colour;
  pen.fill(shape);
  pen.clip(shape);
  edge(pen, shape, -depth, 'rgb(30 10 40 / 42%)');
  edge(pen, shape, depth, 'rgb(255 255 255 / 50%)');
  pen.restore();
}

/** What a moved copy of the shape leaves free at one of its edges */
function edge(pen: Pen, shape: Path2D, shift: number, colour: string) {
  const outside = new Path2D();
  outside.rect(-4000, -4000, 8000, 8000);
  outside.addPath(shape, { e: shift * 0.5, f: shift });
  pen.filter = `blur(${Math.abs(shift) * density * 0.8}px)`;
  pen.fillStyle = colour;
  pen.fill(outside, 'evenodd');
  pen.filter = 'none';
}

export function round(x: number, y: number, width: number, height: number, radius: number) {
  const shape = new Path2D();
  shape.roundRect(x, y, width, height, radius);
  return shape;
}

export function oval(x: number, y: number, radiusX: number, radiusY = radiusX, angle = 0) {
  const shape = new Path2D();
  shape.ellipse(x, y, radiusX, radiusY, angle, 0, 2 * Math.PI);
  return shape;
}

/** Two shining eyes, looking a little up. */
export function eyes(pen: Pen, x: number, y: number, apart: number, size: number) {
  for (const side of [-1, 1]) {
    pen.fillStyle = '#22252b';
    pen.fill(oval(x + side * apart, y, size * 0.8, size));
    pen.fillStyle = '#fff';
    pen.fill(oval(x + side * apart - size * 0.2, y - size * 0.4, size * 0.28));
  }
}

/** Five round points */
function starShape(radius: number) {
  const shape = new Path2D();
  for (let index = 0; index < 10; index++) {
    const at = (corner: number) => {
      const angle = (corner / 10) * 2 * Math.PI - Math.PI / 2;
      const length = corner % 2 === 0 ? radius : radius * 0.58;
      return { x: length * Math.cos(angle), y: length * Math.sin(angle) };
    };
    const [corner, next] = [at(index), at(index + 1)];
    if (index === 0) {
      const last = at(9);
      shape.moveTo((last.x + corner.x) / 2, (last.y + corner.y) / 2);
    }
    shape.quadraticCurveTo(corner.x, corner.y, (corner.x + next.x) / 2, (corner.y + next.y) / 2);
  }
  shape.closePath();
  return shape;
}

export function paintStar(pen: Pen, radius: number) {
  clay(pen, starShape(radius), '#f0b030', radius * 0.16);
}

/** A sky, or ground, from top to bottom */
export function backdrop(pen: Pen, width: number, height: number, colours: readonly string[]) {
  const gradient = pen.createLinearGradient(0, 0, 0, height);
  colours.forEach((colour, index) => gradient.addColorStop(index / (colours.length - 1), colour));
  pen.fillStyle = gradient;
  pen.fillRect(0, 0, width, height);
}
