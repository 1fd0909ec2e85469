/** Six marks for the axis, from 0 to at least the largest value, in steps that read well. */
export function getYListData(max: number): number[] {
  const fifth = Math.ceil(max / 5);
  const roundTo = 5 * 10 ** (String(fifth).length - 2);
  const step = fifth < 10 ? fifth : Math.ceil(fifth / roundTo) * roundTo;
  return Array.from({ length: 6 }, (_, mark) => mark * step);
}

/** The slot at a place between the start of the bars (0) and their end (1); −1 outside of them. */
export function getSelectIndex(place: number, count: number) {
  if (!(place >= 0 && place <= 1)) return -1;
  return Math.max(0, Math.ceil(place * count) - 1); // A border belongs to the slot on its left.
}
