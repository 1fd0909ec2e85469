import { signal } from '@preact/signals';
import { type Clock, isRecent } from '../platform/clock';
import { logDebug, logError } from '../platform/log';
import { clamp } from '../platform/numbers';
import type { Area, DetectedPose, Detection, DetectorConfig, PoseDetector } from '../platform/pose_detector';
import { trunkOf } from '../pose/compare/body_checks';
import { poseLandmarkTypes, type PoseData } from '../pose/pose_data';

const callLimitMs = 25_000;
const restartGapMs = 8000;

/**
 * Several people stand further away and in front of each other: the detector has to take fainter ones. It takes two for one
 * when their surroundings overlap by more than the tracking confidence: with a lower one, it misses a friend close by.
 */
const configFor = (maxPoses: number): DetectorConfig =>
  maxPoses === 1
    ? { maxPoses, minDetectionConfidence: 0.45, minPresenceConfidence: 0.45, minTrackingConfidence: 0.55 }
    : {
        maxPoses,
        minDetectionConfidence: 0.35,
        minPresenceConfidence: 0.35,
        minTrackingConfidence: 0.6,
      };

/** The one place that talks to the pose detector. A detection never fails: it finds nobody. */
export class PoseDetectionService {
  #detector: PoseDetector | undefined;
  #ready: Promise<void> | undefined;
  readonly #isReady = signal(false);
  #config = configFor(1);
  #restartedAt = -Infinity;
  /** What of each of the next pictures the detector isn't to see. */
  #hidden: Area[] = [];
  readonly #camera: Calls;
  readonly #video: Calls;
  readonly #screens = new Set<symbol>();

  constructor(
    private readonly makeDetector: () => PoseDetector,
    private readonly clock: Clock,
  ) {
    this.#camera = new Calls(clock);
    this.#video = new Calls(clock);
  }

  /** The detector has started. */
  get isReady() {
    return this.#isReady.value;
  }

  get isCameraBusy() {
    return this.#camera.isBusy;
  }

  get isVideoBusy() {
    return this.#video.isBusy;
  }

  /** How long the detector has been at work on what it does now. */
  get callMs() {
    return Math.max(this.#camera.currentMs, this.#video.currentMs);
  }

  /** All callers share one start. After a failure the next call tries again. */
  ensureInitialized(): Promise<void> {
    this.#ready ??= this.#start();
    return this.#ready;
  }

  async #start(): Promise<void> {
    const detector = this.makeDetector();
    this.#detector = detector;
    try {
      await detector.initialize(this.#config);
      if (this.#detector === detector) this.#isReady.value = true;
    } catch (error) {
      if (this.#detector !== detector) return this.#ready; // Let go meanwhile: that is no fault. There may be a new one.
      this.#letGo();
      throw error;
    }
  }

  /** For a screen that is open. Once the last of them has called back, the detector goes: it holds much memory. */
  use(): () => void {
    const screen = Symbol('screen');
    this.#screens.add(screen);
    return () => {
      if (this.#screens.delete(screen) && this.#screens.size === 0) this.release();
    };
  }

  release() {
    this.#letGo();
    this.#config = configFor(1);
  }

  /**
   * For a detector that hangs, or isn't there because its start failed. One that is still starting goes on. The new one
   * looks for as many people as the old one did.
   */
  async restart() {
    if (this.isReady) {
      if (isRecent(this.clock, this.#restartedAt, restartGapMs)) return;
      this.#restartedAt = this.clock.now();
      this.#letGo();
    }
    await this.ensureInitialized();
  }

  #letGo() {
    this.#detector?.dispose();
    this.#detector = undefined;
    this.#ready = undefined;
    this.#isReady.value = false;
  }

  /** How many people to look for in the camera's pictures, from 1 to 10. */
  async applyPreviewMaxPoses(count: number) {
    await this.ensureInitialized();
    const config = configFor(clamp(count, 1, 10));
    await this.#camera.run(async () => {
      if (!this.#detector || config.maxPoses === this.#config.maxPoses) return;
      logDebug('PoseDetector', `applyPreviewMaxPoses ${this.#config.maxPoses} → ${config.maxPoses}`);
      await this.#inTime('updateConfig', this.#detector.updateConfig(config));
      this.#config = config;
    });
  }

  applyFollowAlongMaxPoses() {
    return this.applyPreviewMaxPoses(1);
  }

  /**
   * The detector keeps to whom it has found for as long as they are in the picture, and has favourites when it chooses. So
   * this one is painted over for a moment: if there is somebody else, it finds and follows them.
   */
  lookPast(pose: PoseData) {
    const { x, trunk } = measure(pose);
    const { width } = pose.imageSize;
    const whole = { x: 0, y: 0, width: 1, height: 1 };
    const theirs = { ...whole, x: (x - trunk) / width, width: (2 * trunk) / width };
    this.#hidden = [whole, theirs]; // It loses them in the first picture and chooses in the second.
  }

  /** Takes the picture over. */
  processCameraPlanes(frame: VideoFrame): Promise<PoseData[]> {
    const { displayWidth: width, displayHeight: height } = frame;
    return this.#camera.run(async () => {
      const hidden = this.#hidden.shift();
      if (this.isReady) {
        return this.#detect(`camera ${width}x${height}`, (detector) => detector.processFrame(frame, hidden));
      }
      frame.close();
      return [];
    });
  }

  /** The player that may be showing the video isn't moved. */
  processVideoAtTime(videoPath: string, timeMs: number): Promise<PoseData[]> {
    return this.#video.run(async () => {
      if (!this.isReady) return [];
      const poses = await this.#detect(`video@${timeMs}ms`, (detector) =>
        detector.detectPoseAtVideoTime(videoPath, timeMs),
      );
      return poses.map((pose) => ({ ...pose, videoTimeMs: timeMs }));
    });
  }

  async #detect(what: string, call: (detector: PoseDetector) => Promise<Detection | undefined>): Promise<PoseData[]> {
    const begin = this.clock.now();
    const detector = this.#detector!;
    try {
      const found = await this.#inTime(what, call(detector));
      logDebug('PoseDetector', `${what} ${this.clock.now() - begin}ms native=${found?.processingTimeMs ?? 0}ms`);
      return found ? eachOnce(found.poses.map((pose) => toPoseData(pose, found, this.clock.now()))) : [];
    } catch (error) {
      if (detector === this.#detector) logError('PoseDetector', error); // Else it was let go, and that ended the call.
      return [];
    }
  }

  #inTime<T>(what: string, call: Promise<T>): Promise<T> {
    return new Promise((resolve, reject) => {
      const cancel = this.clock.after(callLimitMs, () =>
        reject(new Error(`${what} timed out after ${callLimitMs / 1000}s`)),
      );
      call.then(resolve, reject).finally(cancel);
    });
  }
}

/** Calls that run strictly one after the other, whatever becomes of each. */
class Calls {
  #open = 0;
  #last: Promise<unknown> = Promise.resolve();
  #beganAt: number | undefined;

  constructor(private readonly clock: Clock) {}

  get isBusy() {
    return this.#open > 0;
  }

  get currentMs() {
    return this.#beganAt === undefined ? 0 : this.clock.now() - this.#beganAt;
  }

  run<T>(task: () => Promise<T>): Promise<T> {
    this.#open++;
    const begin = () => {
      this.#beganAt = this.clock.now();
      return task();
    };
    const result = this.#last.then(begin).finally(() => {
      this.#open--;
      this.#beganAt = undefined;
    });
    this.#last = result.catch(() => {});
    return result;
  }
}

function toPoseData({ score, landmarks }: DetectedPose, found: Detection, timestamp: number): PoseData {
  const { imageWidth: width, imageHeight: height } = found;
  return {
    landmarks: landmarks.map(({ x, y, z, visibility }, index) => ({
      type: poseLandmarkTypes[index]!,
      x: x * width,
      y: y * height,
      z,
      visibility,
    })),
    score,
    timestamp,
    imageSize: { width, height },
    isMirrored: false,
  };
}

/** The detector sometimes finds somebody a second time, smaller and within themselves. */
function eachOnce(poses: PoseData[]): PoseData[] {
  const bodies = poses.map(measure);
  return bodies
    .filter(({ x, trunk }) => bodies.every((other) => other.trunk <= trunk || Math.abs(other.x - x) > other.trunk / 2))
    .map(({ pose }) => pose);
}

/** Where somebody is across the picture, and how long their trunk is. */
function measure(pose: PoseData) {
  const { shoulders, hips } = trunkOf(pose.landmarks);
  return { pose, x: hips!.x, trunk: Math.hypot(shoulders!.x - hips!.x, shoulders!.y - hips!.y) };
}
