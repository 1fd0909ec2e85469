import { LocalCoachingCopy } from '../src/pose/local_coaching_copy';
import type { PoseData } from '../src/pose/pose_data';
import { evenlySampled, posesBetween } from '../src/pose/pose_sequence';
import { RealtimeMotionComparator } from '../src/pose/realtime_motion_comparator';
import { UnifiedPoseComparison } from '../src/pose/unified_pose_comparison';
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

/** Follows the whole clip as its lesson video. For every comparison: the live score, that of movement alone, the cost. */
export function* followLesson({ shows, mirrored }: Follower, pace: keyof typeof paces = 'usual') {
  const copy = new LocalCoachingCopy(() => 0.5);
  const comparison = new UnifiedPoseComparison(copy);
  const comparator = new RealtimeMotionComparator(comparison, copy);
  const { referenceMs, userMs, clockRate } = paces[pace];

  const referencePoses: PoseData[] = [];
  const userPoses: PoseData[] = [];
  for (let videoTimeMs = 0; videoTimeMs < clipMs; videoTimeMs += 20) {
    if (videoTimeMs % referenceMs === 0) {
      referencePoses.push(figureAt(videoTimeMs, { timestamp: videoTimeMs, videoTimeMs }));
      if (referencePoses.length * referenceMs > 12_000) referencePoses.shift();
    }
    if (videoTimeMs % userMs === 0) {
      userPoses.push(figureAt(shows(videoTimeMs), { timestamp: videoTimeMs }, mirrored));
      if (userPoses.length * userMs > 3000) userPoses.shift();
    }
    if (videoTimeMs % 280 !== 0) continue;

    const start = performance.now();
    const userPose = userPoses.at(-1)!;
    const base = comparison.compareSingleFrame(referencePoses.at(-1)!, userPose);
    const now = videoTimeMs * clockRate;
    const live = comparator.compare({ videoTimeMs, base, now, referencePoses, userPose, userWindow: userPoses });
    const milliseconds = performance.now() - start;

    const references = posesBetween(referencePoses, videoTimeMs - 3700, videoTimeMs - 700);
    const movement = comparison.compareMotionWindow(references, evenlySampled(userPoses, 12), base);
    yield { videoTimeMs, live: live.similarityScore, movement: movement.rhythmSimilarity, milliseconds };
  }
}
