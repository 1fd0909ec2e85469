import { type Clock, isRecent } from '../platform/clock';
import { logDebug, logError } from '../platform/log';
import type { PoseDetectionService } from './pose_detection_service';

const longestCallMs = 10_000;
const longestWaitMs = 12_000;
const cameraRestartGapMs = 8000;
const detectorRestartGapMs = 12_000;

/** Starts the camera's stream or the detector again when nothing comes of them any more. */
export class DetectionWatchdog {
  #cameraRestartedAt = -Infinity;
  #detectorRestartedAt = -Infinity;
  /** Doubled by each restart that brought nothing: a phone that takes longer to start would never get there. */
  #patience = 1;

  constructor(
    private readonly poseService: PoseDetectionService,
    private readonly restartStream: () => void,
    private readonly clock: Clock,
  ) {}

  /** Called once a second with how long it is, in milliseconds, since something last came. */
  check(since: {
    start: number;
    detectorCall: number;
    picture: number;
    userPose: number;
    comparison: number;
    referencePose: number;
    isUserSeen: boolean;
  }) {
    // The video has a detector of its own, which may still be starting while the camera's is at work.
    if (Math.max(since.comparison, since.referencePose) < 1000) this.#patience = 1;
    const isLate = (milliseconds: number, limitMs: number) => milliseconds > limitMs * this.#patience;
    // First, for a detector that hangs sees nobody, and the camera would be blamed again and again.
    if (!this.poseService.isReady || isLate(since.detectorCall, longestCallMs)) this.#restartDetector();
    else if (since.picture > 2000 || (!since.isUserSeen && since.start > 5000)) this.restartCamera();
    else if (isLate(Math.max(since.comparison, since.userPose), longestWaitMs)) this.#restartDetector();
  }

  restartCamera() {
    if (isRecent(this.clock, this.#cameraRestartedAt, cameraRestartGapMs)) return;
    this.#cameraRestartedAt = this.clock.now();
    logDebug('Watchdog', 'restart camera image stream');
    this.restartStream();
  }

  #restartDetector() {
    if (isRecent(this.clock, this.#detectorRestartedAt, detectorRestartGapMs)) return;
    this.#detectorRestartedAt = this.clock.now();
    this.#patience *= 2;
    logDebug('Watchdog', 'restart detector');
    this.poseService.restart().catch((error: unknown) => logError('Watchdog', error)); // The next attempt follows.
  }
}
