import { translateWithParams } from '../../l10n/translate';
import { clamp } from '../../platform/numbers';
import { dp } from '../../ui/dp';

interface Props {
  /** Of five. A course without one gets only pale dots. */
  level: number | null;
  /** Design pixels */
  size?: number;
  gap?: number;
  color?: string;
  pale?: string;
}

const paler = 'color-mix(in srgb, var(--primary) 30%, transparent)';

/** How hard a course is */
export function IntensityDots({ level, size = 15, gap = size, color = 'var(--primary)', pale = paler }: Props) {
  const filled = clamp(level ?? 0, 0, 5);
  const width = 5 * size + 4 * gap;
  return (
    <svg
      role="img"
      aria-label={translateWithParams('intensityOf', { level: filled })}
      viewBox={`0 0 ${width} ${size}`}
      style={{ flex: 'none', width: dp(width), height: dp(size) }}
    >
      {[0, 1, 2, 3, 4].map((dot) => (
        <circle
          key={dot}
          cx={size / 2 + dot * (size + gap)}
          cy={size / 2}
          r={size / 2}
          style={{ fill: dot < filled ? color : pale }}
        />
      ))}
    </svg>
  );
}
