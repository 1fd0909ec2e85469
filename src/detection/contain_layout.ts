export interface Size {
  width: number;
  height: number;
}

export type MediaFit = 'contain' | 'cover';

/** Where a picture lies in a box: whole inside it, or covering it and reaching out on one axis. */
export class ContainLayout {
  private constructor(
    readonly rect: { left: number; top: number; right: number; bottom: number },
    readonly sourceSize: Size,
  ) {}

  static compute(sourceSize: Size, boxSize: Size) {
    return ContainLayout.#fit(sourceSize, boxSize, Math.min);
  }

  static cover(sourceSize: Size, boxSize: Size) {
    return ContainLayout.#fit(sourceSize, boxSize, Math.max);
  }

  static #fit(source: Size, box: Size, choose: (across: number, down: number) => number) {
    if (source.width <= 0 || source.height <= 0) {
      return new ContainLayout({ left: 0, top: 0, right: 0, bottom: 0 }, source);
    }
    const scale = choose(box.width / source.width, box.height / source.height);
    const left = (box.width - source.width * scale) / 2;
    const top = (box.height - source.height * scale) / 2;
    return new ContainLayout({ left, top, right: box.width - left, bottom: box.height - top }, source);
  }

  /** From pixels of the picture to the box. */
  mapLandmark(mirror: boolean, x: number, y: number) {
    const { width, height } = this.sourceSize;
    if (width <= 0 || height <= 0) return { x: 0, y: 0 };
    const { left, top, right, bottom } = this.rect;
    return {
      x: left + ((mirror ? width - x : x) * (right - left)) / width,
      y: top + (y * (bottom - top)) / height,
    };
  }
}
