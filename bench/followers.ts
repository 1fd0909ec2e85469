import { PoseActionBundle } from '../src/pose/pose_action_bundle';
import type { PoseData } from '../src/pose/pose_data';
import { clipMs, figureAt } from './moving_figure';

/** Which moment of the clip a person shows while the video is at `videoMs`. */
export interface Follower {
  shows: (videoMs: number) => number;
  mirrored?: boolean;
}

export const followers: Record<string, Follower> = {
  'in step': { shows: (videoMs) => videoMs },
  'left and right exchanged': { shows: (videoMs) => videoMs, mirrored: true },
  '700 ms late': { shows: (videoMs) => Math.max(0, videoMs - 700) },
  'standing still': { shows: () => 0 },
  'another exercise': { shows: (videoMs) => videoMs + 24_000 },
};

/** Poses come in as on a phone. To measure the most that a tick can cost, they come closer and movement is always due. */
const paces = {
  usual: { referenceMs: 500, userMs: 100, clockRate: 1 },
  densest: { referenceMs: 100, userMs: 100, clockRate: 5 },
};

/** Follows the whole clip as its lesson video. Gives what there is to compare at each moment. */
export function* followLesson({ shows, mirrored }: Follower, pace: keyof typeof paces = 'usual') {
  const { referenceMs, userMs, clockRate } = paces[pace];
  const referencePoses: PoseData[] = [];
  const userPoses: PoseData[] = [];
  for (let videoTimeMs = 0; videoTimeMs < clipMs; videoTimeMs += 20) {
    const now = videoTimeMs * clockRate;
    if (videoTimeMs % referenceMs === 0) {
      referencePoses.push(figureAt(videoTimeMs, { timestamp: now, videoTimeMs }));
      if (referencePoses.length * referenceMs > 12_000) referencePoses.shift();
    }
    if (videoTimeMs % userMs === 0) {
      userPoses.push(figureAt(shows(videoTimeMs), { timestamp: now }, mirrored));
      if (userPoses.length * userMs > 3000) userPoses.shift();
    }
    if (videoTimeMs % 280 !== 0) continue;

    const [referencePose, userPose] = [referencePoses.at(-1)!, userPoses.at(-1)!];
    yield { now, videoTimeMs, bundle: PoseActionBundle.empty, referencePose, referencePoses, userPose, userPoses };
  }
}
