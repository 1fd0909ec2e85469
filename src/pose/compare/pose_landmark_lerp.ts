import type { PoseLandmarkData } from '../pose_data';

/** The landmarks on their way between two detections: at `from` when `t` is 0, at `to` when it is 1. */
export function lerpPoseLandmarks(
  from: readonly PoseLandmarkData[],
  to: readonly PoseLandmarkData[],
  t: number,
): readonly PoseLandmarkData[] {
  if (t >= 1 || from.length === 0) return to;
  if (t <= 0) return from;

  const starts = new Map(from.map((landmark) => [landmark.type, landmark]));
  return to.map((end) => {
    const start = starts.get(end.type);
    return start ? lerpLandmark(start, end, t) : end;
  });
}

/** How surely a landmark is seen doesn't glide: that is known only of the newer detection. */
export function lerpLandmark(from: PoseLandmarkData, to: PoseLandmarkData, t: number): PoseLandmarkData {
  return {
    type: to.type,
    x: from.x + (to.x - from.x) * t,
    y: from.y + (to.y - from.y) * t,
    z: from.z + (to.z - from.z) * t,
    visibility: to.visibility,
  };
}
