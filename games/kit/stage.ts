import { setDensity } from './clay';
import type { Point } from './numbers';

/** What can be seen, in units of the game: its field, and whatever the screen has left around it */
export interface View {
  left: number;
  top: number;
  width: number;
  height: number;
}

/** Shows the whole field of a game as large as the screen allows. */
export class Stage {
  readonly pen;
  view!: View;
  /** Units for one pixel */
  #scale = 1;

  constructor(
    readonly canvas: HTMLCanvasElement,
    private readonly field: { width: number; height: number },
  ) {
    this.pen = canvas.getContext('2d')!;
    this.#fit();
    addEventListener('resize', this.#fit);
  }

  place = ({ offsetX, offsetY }: PointerEvent): Point => ({
    x: this.view.left + offsetX * this.#scale,
    y: this.view.top + offsetY * this.#scale,
  });

  readonly #fit = () => {
    const { field, canvas } = this;
    this.#scale = Math.max(field.width / innerWidth, field.height / innerHeight);
    const [width, height] = [innerWidth * this.#scale, innerHeight * this.#scale];
    const [left, top] = [(field.width - width) / 2, (field.height - height) / 2];
    this.view = { left, top, width, height };

    const sharpness = Math.min(devicePixelRatio, 2); // More costs phones their speed and shows nothing.
    [canvas.width, canvas.height] = [innerWidth * sharpness, innerHeight * sharpness];
    const density = sharpness / this.#scale;
    setDensity(density);
    this.pen.setTransform(density, 0, 0, density, -left * density, -top * density);
  };
}
