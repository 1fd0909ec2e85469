import type { PoseLandmarkData } from './pose_data';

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
    if (!start) return end;
    return {
      type: end.type,
      x: start.x + (end.x - start.x) * t,
      y: start.y + (end.y - start.y) * t,
      z: start.z + (end.z - start.z) * t,
      visibility: end.visibility,
    };
  });
}
