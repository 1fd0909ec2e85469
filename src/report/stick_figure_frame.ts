import { roundHalfAway } from '../platform/rounding';
import { isDrawable } from '../pose/compare/body_checks';
import type { PoseData, PoseLandmarkType } from '../pose/pose_data';
import { bodyLandmarks, torsoLandmarks } from '../pose/pose_types';

/** A pose as a small map that can be stored and drawn as a stick figure. */
export interface StickFigureFrame {
  /** The image's width divided by its height. */
  a: number;
  /** The image was mirrored. Missing otherwise. */
  m?: true;
  /** Parts of the image's width and height, so that a figure can be drawn without knowing how large the image was. */
  p: Partial<Record<PoseLandmarkType, [x: number, y: number]>>;
}

const drawn: PoseLandmarkType[] = ['nose', ...bodyLandmarks];

/** Nothing unless the whole torso is in sight. */
export function frameJson({ landmarks, imageSize, isMirrored }: PoseData): StickFigureFrame | undefined {
  const { width, height } = imageSize;
  if (width <= 0 || height <= 0) return undefined;

  const p: StickFigureFrame['p'] = {};
  for (const landmark of landmarks) {
    if (!drawn.includes(landmark.type) || !isDrawable(landmark)) continue;
    p[landmark.type] = [roundHalfAway(landmark.x / width, 3), roundHalfAway(landmark.y / height, 3)];
  }
  if (!torsoLandmarks.every((type) => p[type])) return undefined;
  return { a: roundHalfAway(width / height, 3), ...(isMirrored && { m: true }), p };
}
