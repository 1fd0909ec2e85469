/**
 * Draws a view as it stands into a PNG, `pixelRatio` times as large as its layout: the same on every phone. It may lie
 * outside the screen. Gives nothing when it can't be drawn. What a `<canvas>` or `<video>` shows stays blank: use SVG.
 */
export type PictureOfView = (view: HTMLElement, pixelRatio: number) => Promise<Blob | undefined>;
