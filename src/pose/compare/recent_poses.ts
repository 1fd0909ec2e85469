import type { PoseData } from '../pose_data';

/** The poses with a new one at the end, and without those that are too old by now. */
export const withNewest = (poses: readonly PoseData[], newest: PoseData, keptMs: number): readonly PoseData[] => [
  ...poses.filter(({ timestamp }) => timestamp >= newest.timestamp - keptMs),
  newest,
];
