import { type Clock, wait } from '../platform/clock';
import { logError } from '../platform/log';
import { hasEnoughBodyLandmarks, selectBestPose } from '../pose/compare/body_checks';
import type { PoseData } from '../pose/pose_data';
import type { PoseDetectionService } from './pose_detection_service';
import type { VideoPlaybackHandle } from './pose_video_session';
import { withNewest } from '../pose/compare/recent_poses';

/**
 * From one look at the video to the next. A movement is compared by six looks in three seconds. Half a second would fit
 * too well: of jumping jacks, which take a second each, only the same two moments would ever be seen.
 */
const cycleMs = 530;
/** The pause after a look that took longer. */
const longestPauseMs = 900;
const busyRetryMs = 100;
const keptMs = 12_000;

/** What is known of the coach in the lesson's video. */
export class ReferencePoses {
  latest: PoseData | undefined;
  /** The last twelve seconds, by the place in the video. */
  recent: readonly PoseData[] = [];
  /** When the detector last found the coach, not counting poses used again. */
  lastFoundAt: number | undefined;
  #foundAtVideoMs = 0;

  constructor(
    private readonly poseService: PoseDetectionService,
    private readonly clock: Clock,
  ) {}

  /** Looks at the video again and again until `run` ends. */
  async follow(video: VideoPlaybackHandle, videoPath: string, run: AbortSignal, onPose: () => void) {
    while (!run.aborted) {
      if (this.poseService.isVideoBusy) {
        await wait(this.clock, busyRetryMs, run);
        continue;
      }
      const begin = this.clock.now();
      const pose = await this.#poseAt(video.positionMs, videoPath);
      if (run.aborted) return;
      if (pose) {
        this.latest = pose;
        this.recent = withNewest(this.recent, pose, keptMs);
        try {
          onPose();
        } catch (error) {
          logError('reference pose', error); // What is drawn wrongly once mustn't end the lesson.
        }
      }
      const cost = this.clock.now() - begin;
      await wait(this.clock, cost < cycleMs ? cycleMs - cost : Math.min(cost * 1.15, longestPauseMs), run);
    }
  }

  async #poseAt(videoTimeMs: number, videoPath: string): Promise<PoseData | undefined> {
    const isStandingStill = Math.abs(videoTimeMs - this.#foundAtVideoMs) < cycleMs / 2;
    if (this.latest && isStandingStill) {
      return { ...this.latest, videoTimeMs, timestamp: this.clock.now() };
    }
    const pose = selectBestPose(await this.poseService.processVideoAtTime(videoPath, videoTimeMs));
    if (!pose || !hasEnoughBodyLandmarks(pose)) return undefined;
    this.#foundAtVideoMs = videoTimeMs;
    this.lastFoundAt = pose.timestamp;
    return pose;
  }
}
