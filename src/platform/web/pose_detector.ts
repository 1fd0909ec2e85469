import type { PoseLandmarkerOptions } from '@mediapipe/tasks-vision';
import type { Detection, DetectorConfig, PoseDetector } from '../pose_detector';
import type { VideoStills } from '../video_stills';
import type { Answer, Order } from './pose_worker';

export class WebPoseDetector implements PoseDetector {
  readonly #camera = new PoseWorker();
  /** Started with the first picture of a video: not every screen with a camera has one. */
  #video?: PoseWorker;
  #videoOptions: PoseLandmarkerOptions = {};
  #isDisposed = false;

  constructor(private readonly stills: VideoStills) {}

  async initialize(config: DetectorConfig) {
    // Each picture by itself: after a jump, following a person from the last one finds nobody or the wrong place.
    this.#videoOptions = { ...optionsOf(config), numPoses: 1, runningMode: 'IMAGE' };
    await this.updateConfig(config);
  }

  async updateConfig(config: DetectorConfig) {
    await this.#camera.carryOut({ options: { ...optionsOf(config), runningMode: 'VIDEO' } });
  }

  async processFrame(frame: VideoFrame) {
    return (await this.#camera.carryOut({ frame }, [frame]))!;
  }

  async detectPoseAtVideoTime(videoPath: string, timeMs: number) {
    const frame = await this.stills.at(videoPath, timeMs);
    if (!frame) return undefined;
    if (this.#isDisposed) {
      frame.close();
      return undefined;
    }
    if (!this.#video) {
      this.#video = new PoseWorker();
      await this.#video.carryOut({ options: this.#videoOptions });
    }
    return this.#video.carryOut({ frame }, [frame]);
  }

  dispose() {
    this.#isDisposed = true;
    this.#camera.end();
    this.#video?.end();
  }
}

const optionsOf = (config: DetectorConfig): PoseLandmarkerOptions => ({
  numPoses: config.maxPoses,
  minPoseDetectionConfidence: config.minDetectionConfidence,
  minPosePresenceConfidence: config.minPresenceConfidence,
  minTrackingConfidence: config.minTrackingConfidence,
});

class PoseWorker {
  readonly #worker = new Worker(new URL('./pose_worker.ts', import.meta.url), { type: 'module' });
  readonly #waiting = new Map<number, { resolve(found?: Detection): void; reject(reason: Error): void }>();
  #lastId = 0;

  constructor() {
    this.#worker.onmessage = ({ data }: MessageEvent<{ id: number; answer: Answer }>) => {
      const caller = this.#waiting.get(data.id);
      this.#waiting.delete(data.id);
      if ('error' in data.answer) caller?.reject(new Error(data.answer.error));
      else caller?.resolve(data.answer.detection);
    };
    this.#worker.onerror = (event) => this.#fail(`The pose worker failed: ${event.message}`);
  }

  carryOut(order: Order, handedOver: Transferable[] = []) {
    return new Promise<Detection | undefined>((resolve, reject) => {
      const id = ++this.#lastId;
      this.#waiting.set(id, { resolve, reject });
      this.#worker.postMessage({ id, order }, handedOver);
    });
  }

  end() {
    this.#worker.terminate();
    this.#fail('The pose detector was disposed of');
  }

  #fail(reason: string) {
    for (const { reject } of this.#waiting.values()) reject(new Error(reason));
    this.#waiting.clear();
  }
}
