import { type PoseFeatureVector, weightedFeatureDistance } from './pose_features';

/** How far two movements may be out of step, in poses. */
const bandWidth = 6;

/** Fewer poses than this make no movement. */
export const fewestMotionPoses = 6;

/** How alike two movements are, 0..1, even if one runs a little ahead. Nothing if that can't be told. */
export function motionSimilarity(a: PoseFeatureVector[], b: PoseFeatureVector[]): number | undefined {
  if (Math.min(a.length, b.length) < fewestMotionPoses) return undefined;
  const distance = warpedDistance(a, b);
  return distance < Infinity ? Math.exp(-9 * distance) : undefined;
}

/** Dynamic time warping: the cost of the cheapest way through both sequences, for each pose of the longer one. */
function warpedDistance(a: PoseFeatureVector[], b: PoseFeatureVector[]): number {
  const band = Math.max(bandWidth, Math.abs(a.length - b.length));
  let previous = [0, ...b.map(() => Infinity)];
  for (let i = 1; i <= a.length; i++) {
    const current = previous.map(() => Infinity);
    for (let j = Math.max(1, i - band); j <= Math.min(b.length, i + band); j++) {
      const cheapest = Math.min(previous[j]!, current[j - 1]!, previous[j - 1]!);
      current[j] = cheapest + weightedFeatureDistance(a[i - 1]!, b[j - 1]!);
    }
    previous = current;
  }
  return previous[b.length]! / Math.max(a.length, b.length);
}
