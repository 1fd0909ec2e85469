import { translateText, type MessageKey } from '../../l10n/translate';
import { axisLabels } from '../../report/settlement_axes';
import { useSize } from './use_size';
import css from './axes_view.module.css';

const names: Record<keyof typeof axisLabels, MessageKey> = {
  stability: 'axisStability',
  strength: 'axisStrength',
  flexibility: 'axisFlexibility',
  rhythm: 'axisRhythm',
  symmetry: 'axisSymmetry',
};
const keys = Object.keys(axisLabels);
export const axisName = (key: string) => translateText(names[key as keyof typeof names] ?? key);

/** As much of it as labels may use, in pixels */
const cardPadding = 6;

type Axes = ReadonlyMap<string, number>;

interface Props {
  /** As `axesOf` reads them from a report: key → 0..100 */
  axes: Axes;
  /** The same of the time before, drawn behind them in dashes */
  prev?: Axes;
}

/** What a training measured, as a radar; as bars where it measured less than three abilities. */
export const AxesView = ({ axes, prev = new Map() }: Props) =>
  axes.size >= 3 ? <Radar axes={axes} prev={prev} /> : <Bars axes={axes} />;

const Bars = ({ axes }: { axes: Axes }) => (
  <ul class={css.bars}>
    {Array.from(axes, ([key, score]) => (
      <li key={key}>
        <span>{axisName(key)}</span>
        <i style={{ '--score': `${score}%` }} />
        <b>{score}</b>
      </li>
    ))}
  </ul>
);

function Radar({ axes, prev }: Required<Props>) {
  const [room, size] = useSize();
  const { width, height } = size ?? { width: 0, height: 0 };
  const centre = { x: width / 2, y: height * 0.54 };
  const radius = Math.min(width * 0.3, height * 0.4);
  /** The first axis points up, the others follow clockwise. */
  const at = (axis: number, part: number) => {
    const angle = (axis / keys.length) * 2 * Math.PI - Math.PI / 2;
    return { x: centre.x + radius * part * Math.cos(angle), y: centre.y + radius * part * Math.sin(angle) };
  };
  const ring = (part: number) => path(keys.map((_, axis) => at(axis, part)));
  const pointsOf = (scores: Axes) =>
    keys.flatMap((key, axis) => (scores.has(key) ? at(axis, scores.get(key)! / 100) : []));

  const labels = keys.map((key) => [axisName(key), axes.get(key)].join(' ').trim());
  return (
    <div ref={room} class={css.radar}>
      <svg width="100%" height="100%" role="img" aria-label={labels.join(', ')}>
        <path class={css.grid} d={[1, 0.66, 0.33].map(ring).join('')} />
        {keys.map((key, axis) => (
          <path key={key} class={css.grid} d={path([centre, at(axis, 1)])} />
        ))}
        {prev.size > 0 && <path class={css.prev} d={path(pointsOf(prev))} />}
        <path class={css.now} d={path(pointsOf(axes))} />
        {pointsOf(axes).map(({ x, y }, index) => (
          <circle key={index} class={css.dot} cx={x} cy={y} r="3.2" />
        ))}
        {keys.map((key, axis) => {
          const { x, y } = at(axis, 1.18);
          const anchor = Math.abs(x - centre.x) < 4 ? 'middle' : x > centre.x ? 'start' : 'end';
          return (
            <text
              key={key}
              ref={(label) => keepInside(label)}
              class={axes.has(key) ? css.known : css.unknown}
              x={x}
              y={y}
              text-anchor={anchor}
            >
              {labels[axis]}
            </text>
          );
        })}
      </svg>
    </div>
  );
}

/** On narrow phones, long names would run over the edge of the card. Called again whenever the radar is drawn. */
function keepInside(label: SVGTextElement | null) {
  if (!label) return;
  label.removeAttribute('dx');
  const beyond = -label.getBBox().x - cardPadding;
  if (beyond > 0) label.setAttribute('dx', String(beyond));
}

const path = (points: { x: number; y: number }[]) =>
  points.length ? `M${points.map(({ x, y }) => `${x.toFixed(1)} ${y.toFixed(1)}`).join('L')}Z` : '';
