import type { ComponentChildren } from 'preact';
import { ContainLayout, type MediaFit, type Size } from '../../detection/contain_layout';
import { clamp } from '../../platform/numbers';
import { filterLandmarksForDraw } from '../../pose/compare/body_checks';
import type { PoseLandmarkData, PoseLandmarkType } from '../../pose/pose_data';
import { bodyLandmarks, torsoLandmarks } from '../../pose/pose_types';
import css from './contain_media_view.module.css';
import { useSize } from './use_size';

const dotted = new Set<PoseLandmarkType>(['nose', ...bodyLandmarks]);

interface Props {
  /** Of the picture, in the pixels that the landmarks refer to. */
  sourceSize: Size;
  fit: MediaFit;
  /** The picture itself. */
  children?: ComponentChildren;
  landmarks?: readonly PoseLandmarkData[] | undefined;
  skeletonColor: string;
  /** The picture is shown mirrored. */
  mirror?: boolean;
}

/** A picture that keeps its shape, with a dot on each joint of the person in it. */
export function ContainMediaView({ sourceSize, fit, children, landmarks = [], skeletonColor, mirror = false }: Props) {
  const [room, size] = useSize();
  const isKnown = sourceSize.width > 0 && sourceSize.height > 0;
  const source = isKnown ? sourceSize : { width: 16, height: 9 };
  const layout = size && (fit === 'cover' ? ContainLayout.cover(source, size) : ContainLayout.compute(source, size));
  return (
    <div ref={room} class={css.box} style={{ color: skeletonColor }}>
      {layout && (
        <>
          <div class={css.picture} style={boundsOf(layout)}>
            {children}
          </div>
          <Dots layout={layout} landmarks={landmarks} mirror={mirror} />
        </>
      )}
    </div>
  );
}

function boundsOf({ rect }: ContainLayout) {
  const [width, height] = [rect.right - rect.left, rect.bottom - rect.top];
  return { left: `${rect.left}px`, top: `${rect.top}px`, width: `${width}px`, height: `${height}px` };
}

/** The style file lets each dot glide to its next place. */
function Dots(props: { layout: ContainLayout; landmarks: readonly PoseLandmarkData[]; mirror: boolean }) {
  const { layout, landmarks, mirror } = props;
  const seen = filterLandmarksForDraw(landmarks);
  // Without a whole torso the rest is guesswork, and dots would stray over the picture.
  if (!torsoLandmarks.every((type) => seen.some((landmark) => landmark.type === type))) return null;

  const { left, top, right, bottom } = layout.rect;
  const radius = clamp(Math.min(right - left, bottom - top) / 130, 1.3, 3.2);
  const dots = seen
    .filter(({ type }) => dotted.has(type))
    .map(({ type, x, y }) => ({ type, ...layout.mapLandmark(mirror, x, y) }))
    .filter(({ x, y }) => x >= left - 4 && x <= right + 4 && y >= top - 4 && y <= bottom + 4);
  return (
    <div style={{ '--radius': `${radius}px` }}>
      {dots.map(({ type, x, y }) => (
        <i key={type} class={css.dot} style={{ translate: `${x}px ${y}px` }} />
      ))}
    </div>
  );
}
