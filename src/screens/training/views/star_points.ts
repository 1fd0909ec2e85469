/** The corners of a four-pointed star, for an SVG polygon. */
export function starPoints(x: number, y: number, radius: number): string {
  return Array.from({ length: 8 }, (_, corner) => {
    const angle = ((corner - 2) * Math.PI) / 4;
    const reach = corner % 2 ? 0.32 * radius : radius;
    return [x + reach * Math.cos(angle), y + reach * Math.sin(angle)].map((length) => length.toFixed(2)).join();
  }).join(' ');
}
