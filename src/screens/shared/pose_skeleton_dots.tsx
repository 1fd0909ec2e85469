import type { ContainLayout } from '../../detection/contain_layout';
import { clamp } from '../../platform/numbers';
import { filterLandmarksForDraw } from '../../pose/compare/body_checks';
import type { PoseLandmarkData, PoseLandmarkType } from '../../pose/pose_data';
import { bodyLandmarks, type JointDifferences, limbJoints, torsoLandmarks } from '../../pose/pose_types';
import css from './pose_skeleton_dots.module.css';

export interface SeenPerson {
  readonly landmarks: readonly PoseLandmarkData[];
  /** Amber, unless people are to be told apart. */
  readonly color?: string | undefined;
  /** By how many degrees each joint is off. One that is far off is red. */
  readonly jointAngles?: JointDifferences | undefined;
  readonly isHighlighted?: boolean;
  /** The joint to look at, and what stands beside it. */
  readonly focus?: { readonly joint: string; readonly label: string } | undefined;
}

const dotted = new Set<PoseLandmarkType>(['nose', ...bodyLandmarks]);
const judged = new Set<string>(limbJoints.map(({ vertex }) => vertex));
const fitsWithinDegrees = 15;
/** Dots may lie that far beyond the picture, in pixels. */
const overhang = 4;

/** The joints of one person in a picture. The style file lets each dot glide to its next place. */
export function SkeletonDots(props: { person: SeenPerson; layout: ContainLayout; mirror: boolean }) {
  const { person, layout, mirror } = props;
  const seen = filterLandmarksForDraw(person.landmarks);
  // Without a whole torso the rest is guesswork, and dots would stray over the picture.
  if (!torsoLandmarks.every((type) => seen.some((landmark) => landmark.type === type))) return null;

  const { left, top, right, bottom } = layout.rect;
  const radius = clamp(Math.min(right - left, bottom - top) / 130, 1.3, 3.2) * (person.isHighlighted ? 1.35 : 1);
  const dots = seen
    .filter(({ type }) => dotted.has(type))
    .map(({ type, x, y }) => ({ type, ...layout.mapLandmark(mirror, x, y) }))
    .filter(({ x }) => x >= left - overhang && x <= right + overhang)
    .filter(({ y }) => y >= top - overhang && y <= bottom + overhang);
  const focus = dots.find(({ type }) => judged.has(type) && type === person.focus?.joint);
  return (
    <div
      class={css.person}
      style={{ color: person.color, '--radius': `${radius}px` }}
      data-highlighted={person.isHighlighted}
    >
      {dots.map(({ type, x, y }) => (
        <i key={type} class={css.dot} data-off={isOff(type, person.jointAngles)} style={placeOf(x, y)} />
      ))}
      {focus && (
        <div class={css.focus} style={placeOf(focus.x, focus.y)}>
          <svg viewBox="-12 -12 24 24">
            <circle r="10" pathLength="360" />
          </svg>
          {person.focus!.label && <span>{person.focus!.label}</span>}
        </div>
      )}
    </div>
  );
}

const placeOf = (x: number, y: number) => ({ translate: `${x}px ${y}px` });

const isOff = (type: PoseLandmarkType, jointAngles: JointDifferences = {}) =>
  judged.has(type) && Math.abs(jointAngles[type] ?? 0) > fitsWithinDegrees;
