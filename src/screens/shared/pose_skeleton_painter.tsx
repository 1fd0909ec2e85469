import type { Size } from '../../detection/contain_layout';
import { isJsonMap, type Stored } from '../../platform/json_fields';
import type { PoseLandmarkType } from '../../pose/pose_data';
import type { StickFigureFrame } from '../../report/stick_figure_frame';
import { useSize } from './use_size';

const bones: [PoseLandmarkType, PoseLandmarkType][] = [
  ['leftShoulder', 'rightShoulder'],
  ['leftShoulder', 'leftElbow'],
  ['leftElbow', 'leftWrist'],
  ['rightShoulder', 'rightElbow'],
  ['rightElbow', 'rightWrist'],
  ['leftShoulder', 'leftHip'],
  ['rightShoulder', 'rightHip'],
  ['leftHip', 'rightHip'],
  ['leftHip', 'leftKnee'],
  ['leftKnee', 'leftAnkle'],
  ['rightHip', 'rightKnee'],
  ['rightKnee', 'rightAnkle'],
];

interface Props {
  /** A `StickFigureFrame` as it was stored. */
  frame: unknown;
  color: string;
  /** The landmark that gets a red ring. */
  highlightJoint?: string | undefined;
}

/** A stored pose as a stick figure, as large as there is room. */
export function SkeletonPainter({ frame, color, highlightJoint = '' }: Props) {
  const [room, size] = useSize();
  const points = fitPoints(frame, size ?? { width: 0, height: 0 });
  const ringed = points.get(highlightJoint);
  return (
    <div ref={room} style={{ width: '100%', height: '100%' }}>
      <svg width="100%" height="100%" style={{ display: 'block', overflow: 'visible' }} aria-hidden="true">
        {bones.map(([from, to]) => {
          const [start, end] = [points.get(from), points.get(to)];
          if (!start || !end) return null;
          const ends = { x1: start.x, y1: start.y, x2: end.x, y2: end.y };
          return <line key={from + to} {...ends} stroke={color} stroke-width="2.4" stroke-linecap="round" />;
        })}
        {Array.from(points, ([name, { x, y }]) => (
          <circle key={name} cx={x} cy={y} r={name === 'nose' ? 5 : 2.6} fill={color} />
        ))}
        {ringed && <circle cx={ringed.x} cy={ringed.y} r="8" fill="none" stroke="#dd2f3b" stroke-width="1.8" />}
      </svg>
    </div>
  );
}

/** Where the landmarks lie in a box that the figure fills. Leaves out what can't be read. */
export function fitPoints(frame: unknown, box: Size): Map<string, { x: number; y: number }> {
  const { a, m, p }: Stored<StickFigureFrame> = isJsonMap(frame) ? frame : {};
  const aspectRatio = typeof a === 'number' ? a : 1;
  const points = Object.entries(isJsonMap(p) ? p : {}).flatMap(([name, place]) => {
    const [x, y] = Array.isArray(place) ? (place as unknown[]) : [];
    return typeof x === 'number' && typeof y === 'number'
      ? [{ name, x: (m === true ? 1 - x : x) * aspectRatio, y }]
      : [];
  });

  const [left, width] = span(points.map(({ x }) => x));
  const [top, height] = span(points.map(({ y }) => y));
  const scale = Math.min(box.width / width, box.height / height);
  const [marginX, marginY] = [(box.width - width * scale) / 2, (box.height - height * scale) / 2];
  return new Map(
    points.map(({ name, x, y }) => [name, { x: marginX + (x - left) * scale, y: marginY + (y - top) * scale }]),
  );
}

/** A figure without width or height has some all the same, or it would be drawn endlessly large. */
function span(values: number[]): [start: number, length: number] {
  const start = Math.min(...values);
  return [start, Math.max(0.001, Math.max(...values) - start)];
}
