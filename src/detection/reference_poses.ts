import { type Clock, wait } from '../platform/clock';
import { hasEnoughBodyLandmarks, selectBestPose } from '../pose/compare/body_checks';
import { withNewest } from '../pose/compare/pose_sequence';
import type { PoseData } from '../pose/pose_data';
import type { PoseDetectionService } from './pose_detection_service';
import type { VideoPlaybackHandle } from './pose_video_session';

/**
 * From one look at the video to the next. A movement is compared by six looks in three seconds. Half a second would fit
 * too well: of jumping jacks, which take a second each, only the same two moments would ever be seen.
 */
const cycleMs = 530;
const busyRetryMs = 100;
/** What took longer than this was a detector that hung, and meanwhile people are compared with an old pose. */
const longestBreakMs = 2000;
const keptMs = 12_000;
/** A turn or a moment on the floor is shorter. After it, the video shows a title or a part of the coach. */
const longestGapMs = 4000;

/** What is known of the coach in the lesson's video. */
export class ReferencePoses {
  /** Nothing while there is nobody to follow. */
  latest: PoseData | undefined;
  /** The last twelve seconds, or those since the last wait, by the place in the video. */
  recent: readonly PoseData[] = [];
  /** When the detector last found the coach, not counting poses used again. */
  lastFoundAt: number | undefined;
  #look: { videoTimeMs: number; pose?: PoseData | undefined } = { videoTimeMs: -Infinity };

  constructor(
    private readonly poseService: PoseDetectionService,
    private readonly clock: Clock,
  ) {}

  forget() {
    this.recent = [];
  }

  /** Looks at the video again and again until `run` ends. */
  async follow(video: VideoPlaybackHandle, videoPath: string, run: AbortSignal, onPose: () => void) {
    while (!run.aborted) {
      if (this.poseService.isVideoBusy) {
        await wait(this.clock, busyRetryMs, run);
        continue;
      }
      const begin = this.clock.now();
      const { positionMs } = video;
      const pose = await this.#poseAt(positionMs, videoPath);
      if (run.aborted) return;
      if (pose) {
        this.latest = pose;
        this.recent = withNewest(this.recent, pose, keptMs);
        onPose();
      } else if (this.latest && positionMs - this.latest.videoTimeMs! > longestGapMs) this.latest = undefined;
      const cost = this.clock.now() - begin;
      // Slow phones need time for the person, too.
      await wait(this.clock, Math.max(cycleMs - cost, Math.min(cost, longestBreakMs)), run);
    }
  }

  /** A picture that stands is looked at once. */
  async #poseAt(videoTimeMs: number, videoPath: string): Promise<PoseData | undefined> {
    if (Math.abs(videoTimeMs - this.#look.videoTimeMs) >= cycleMs / 2) {
      const best = selectBestPose(await this.poseService.processVideoAtTime(videoPath, videoTimeMs));
      const pose = best && hasEnoughBodyLandmarks(best) ? best : undefined;
      this.#look = { videoTimeMs, pose };
      if (pose) this.lastFoundAt = this.clock.now();
    }
    const { pose } = this.#look;
    return pose && { ...pose, videoTimeMs, timestamp: this.clock.now() };
  }
}
