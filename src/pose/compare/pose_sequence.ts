import type { PoseData, PoseLandmarkType } from '../pose_data';
import type { PoseFrame, PosePoint } from '../pose_types';
import { lerpLandmark } from './pose_landmark_lerp';

/** At most `count` items, spread evenly over the whole list. */
export function evenlySampled<Item>(items: readonly Item[], count: number): readonly Item[] {
  if (items.length <= count) return items;
  return Array.from({ length: count }, (_, index) => items[Math.floor((index * items.length) / count)]!);
}

/** The poses of the reference video from one moment to another, both included. */
export function posesBetween(poses: readonly PoseData[], fromMs: number, toMs: number): readonly PoseData[] {
  return poses.filter(({ videoTimeMs }) => videoTimeMs !== undefined && videoTimeMs >= fromMs && videoTimeMs <= toMs);
}

/** The poses with a new one at the end, and without those that are too old by now. */
export const withNewest = (poses: readonly PoseData[], newest: PoseData, keptMs: number): readonly PoseData[] => [
  ...poses.filter(({ timestamp }) => timestamp >= newest.timestamp - keptMs),
  newest,
];

/** Takes the trembling out of a sequence of poses: each goes only part of the way from the last to where it was seen. */
export function smoothFrames(frames: readonly PoseFrame[]): PoseFrame[] {
  const smoothed: PoseFrame[] = [];
  for (const frame of frames) {
    const previous = smoothed.at(-1);
    smoothed.push(previous ? approach(previous, frame) : frame);
  }
  return smoothed;
}

function approach(previous: PoseFrame, frame: PoseFrame): PoseFrame {
  const landmarks = new Map<PoseLandmarkType, PosePoint>();
  for (const point of frame.landmarks.values()) {
    const old = previous.landmarks.get(point.type);
    landmarks.set(point.type, old ? lerpLandmark(old, point, 0.42) : point);
  }
  return { ...frame, landmarks };
}
