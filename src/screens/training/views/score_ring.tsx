import { clamp } from '../../../platform/numbers';
import css from './score_ring.module.css';

interface Props {
  /** From 0 to 1. */
  value: number;
  /** Continues the ring where the value ends, up to the whole turn. */
  secondary?: number;
  color?: string | undefined;
  /** Something is wrong: red, whatever the colour. */
  isAlert?: boolean;
}

const stars: [points: string, color: string][] = [
  [starPoints(-4.5, 30.5, 6.5), '#c6a9ff'],
  [starPoints(154.5, 51.5, 5.5), '#8fe9ff'],
  [starPoints(4, 140, 7), '#fff'],
  [starPoints(141, 145, 5), '#c6a9ff'],
];

/** Fills a square that is 152 wide. */
export function ScoreRing({ value, secondary = 0, color = '#3dee9b', isAlert = false }: Props) {
  const main = clamp(value);
  return (
    <svg class={css.ring} viewBox="0 0 152 152" data-alert={isAlert} aria-hidden="true">
      <circle class={css.track} cx="76" cy="76" r="62" />
      <circle class={css.ticks} cx="76" cy="76" r="62" pathLength={81} />
      <circle class={css.disc} cx="76" cy="76" r="49" />
      <Arc from={0} share={main} color={isAlert ? '#ff5c6a' : color} />
      <Arc from={main} share={clamp(secondary, 0, 1 - main)} color="#a26bff" />
      {stars.map(([points, fill]) => (
        <polygon key={points} points={points} fill={fill} opacity="0.85" />
      ))}
    </svg>
  );
}

function Arc({ from, share, color }: { from: number; share: number; color: string }) {
  if (share * 2 * Math.PI <= 0.01) return null; // Its round ends would still show as a dot.
  const line = { cx: 76, cy: 76, r: 62, pathLength: 1, 'stroke-dasharray': `${share.toFixed(3)} 1` };
  return (
    <g class={css.arc} stroke={color} transform={`rotate(${(360 * from - 90).toFixed(1)} 76 76)`}>
      <circle {...line} class={css.glow} />
      <circle {...line} />
    </g>
  );
}

/** The corners of a four-pointed star, for an SVG polygon. */
function starPoints(x: number, y: number, radius: number): string {
  return Array.from({ length: 8 }, (_, corner) => {
    const angle = ((corner - 2) * Math.PI) / 4;
    const reach = corner % 2 ? 0.32 * radius : radius;
    return [x + reach * Math.cos(angle), y + reach * Math.sin(angle)].map((length) => length.toFixed(2)).join();
  }).join(' ');
}
