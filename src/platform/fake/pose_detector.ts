import type { Area, DetectedPose, Detection, DetectorConfig, PoseDetector } from '../pose_detector';

/** Finds whoever a test puts before the camera or into the video. */
export class FakePoseDetector implements PoseDetector {
  config?: DetectorConfig;
  isDisposed = false;
  /** Who stands before the camera. */
  camera: DetectedPose[] = [];
  /** Who is seen at a moment of the video. */
  video: (timeMs: number) => DetectedPose[] = () => [];
  /** Every call waits for this, and fails with it. */
  answer: Promise<unknown> = Promise.resolve();
  #dispose = () => {};
  readonly #disposed = new Promise<never>((_, reject) => {
    this.#dispose = () => reject(new Error('disposed of'));
  });

  constructor() {
    this.#disposed.catch(() => {});
  }

  async initialize(config: DetectorConfig) {
    await this.updateConfig(config);
  }

  async updateConfig(config: DetectorConfig) {
    await this.#answered();
    this.config = config;
  }

  async processFrame(frame: VideoFrame, _hidden?: Area) {
    const { displayWidth, displayHeight } = frame;
    frame.close();
    await this.#answered();
    return this.#detection(this.camera, displayWidth, displayHeight);
  }

  async detectPoseAtVideoTime(_videoPath: string, timeMs: number) {
    await this.#answered();
    return this.#detection(this.video(timeMs), 480, 270);
  }

  dispose() {
    this.isDisposed = true;
    this.#dispose();
  }

  #answered() {
    return Promise.race([this.answer, this.#disposed]);
  }

  #detection = (poses: DetectedPose[], imageWidth: number, imageHeight: number): Detection => ({
    poses,
    processingTimeMs: 0,
    imageWidth,
    imageHeight,
  });
}

/** Someone who stands upright and is seen from the front, `x` telling where, in parts of the picture's width. */
export function standingPose({ x = 0.5, visibility = 0.9 } = {}): DetectedPose {
  const at = (aside: number, y: number) => ({ x: x + aside, y, z: 0, visibility });
  const pair = (aside: number, y: number) => [at(aside, y), at(-aside, y)]; // The person's left is on the right.
  const face = [at(0, 0.14), ...Array.from({ length: 5 }, () => pair(0.03, 0.13)).flat()];
  const arms = [0.28, 0.42, 0.54, 0.57, 0.58, 0.56].flatMap((y) => pair(0.1, y));
  const legs = [0.54, 0.72, 0.9, 0.92, 0.94].flatMap((y) => pair(0.06, y));
  return { score: visibility, landmarks: [...face, ...arms, ...legs] };
}
