import type { ComponentChildren } from 'preact';
import { useId } from 'preact/hooks';
import { clamp } from '../platform/numbers';
import css from './progress_ring.module.css';

interface Props {
  /** From 0 to 1. What lies beyond counts as empty or full. */
  progress: number;
  /** A CSS length. */
  strokeWidth: string;
  backgroundColor: string;
  /** Any CSS background, gradients too. */
  progressColor: string;
  /** How long it takes to a new value, from 0 at first. */
  fillMs?: number;
}

/** Fills its box. `sweep` is in degrees: what is missing to the whole turn stays open at the bottom. */
export function ProgressRing({
  sweep = 360,
  children,
  ...props
}: Props & { sweep?: number; children?: ComponentChildren }) {
  const start = sweep === 360 ? -90 : 90 + (360 - sweep) / 2;
  return (
    <Arc {...props} sweep={sweep} start={start} look={css.whole}>
      {children && <div class={css.middle}>{children}</div>}
    </Arc>
  );
}

/** The upper half of a ring, from left to right. It stands on the lower edge of its box. */
export const SemicircleProgressView = (props: Props) => <Arc {...props} sweep={180} start={180} look={css.half} />;

interface ArcProps extends Props {
  sweep: number;
  start: number;
  look: string | undefined;
  children?: ComponentChildren;
}

function Arc({ progress, strokeWidth, backgroundColor, progressColor, fillMs = 0, ...arc }: ArcProps) {
  const mask = useId();
  const filled = arc.sweep * clamp(progress || 0, 0, 1);
  return (
    <div class={`${css.ring} ${arc.look}`} style={{ '--stroke': strokeWidth, '--start': `${arc.start}deg` }}>
      <svg aria-hidden="true">
        <circle pathLength={360} stroke={backgroundColor} stroke-dasharray={`${arc.sweep} 360`} />
        {/* A stroke takes no CSS gradient, so the background is seen through the arc. */}
        <mask id={mask} maskUnits="userSpaceOnUse" x="-1%" y="-1%" width="102%" height="102%">
          <circle
            class={css.filled}
            pathLength={360}
            stroke="#fff"
            // A round end would still show as a dot.
            style={{ strokeDasharray: `${filled} 360`, opacity: filled ? 1 : 0, transitionDuration: `${fillMs}ms` }}
          />
        </mask>
        {/* A little larger: between two pixels, its edge would cut the arc off. */}
        <foreignObject x="-1%" y="-1%" width="102%" height="102%" mask={`url(#${mask})`}>
          <div class={css.colour} style={{ background: progressColor }} />
        </foreignObject>
      </svg>
      {arc.children}
    </div>
  );
}
