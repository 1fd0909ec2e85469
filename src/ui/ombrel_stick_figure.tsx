/** A squat, a jumping jack, a lunge, running and a stretch. */
const figures = [
  'M20 11.1V27M20 16L8.5 20.5M20 16L31.5 20.5M20 27L11.5 33.5L14 44M20 27L28.5 33.5L26 44',
  'M20 11.1V26.5M20 16L7.5 5.5M20 16L32.5 5.5M20 26.5L8.5 44M20 26.5L31.5 44',
  'M20 11.1L19 27M20 16L14 23M20 16L26 23M19 27L28 33.5L30 44M19 27L12 35L5.5 42',
  'M21.5 12.3L19 27M21 16.5L9.5 12.5M21 16.5L31.5 21M19 27L29 31L27 42.5M19 27L11 33L4.5 38',
  'M20 11.1V27M20 16L9 8.5M20 16L32 22.5M20 27L15.5 44M20 27L24.5 44',
];
const runningFigure = 3; // Leans forward, and so does the head.

interface Props {
  /** Counts on from 0 in a circle, backwards too. */
  index: number;
  color: string;
  /** Of the 40 that the figure is wide */
  lineWidth?: number;
  /** CSS lengths, as is `height`. */
  width?: string;
  height?: string;
}

export function OmbrelStickFigure({ index, color, lineWidth = 1.7, width = '36px', height = '44px' }: Props) {
  const figure = ((index % figures.length) + figures.length) % figures.length;
  const [x, y] = figure === runningFigure ? [21, 8] : [20, 7];
  return (
    <svg
      viewBox="0 0 40 48"
      fill="none"
      stroke={color}
      stroke-width={lineWidth}
      style={{ width, height }}
      aria-hidden="true"
    >
      <circle cx={x} cy={y} r="4.2" />
      <path d={figures[figure]} stroke-linecap="round" stroke-linejoin="round" />
    </svg>
  );
}
