import type { PoseLandmarkerOptions } from '@mediapipe/tasks-vision';
import { isRecent } from '../clock';
import { missingCode } from '../missing_code';
import type { Area, Detection, DetectorConfig, PoseDetector } from '../pose_detector';
import type { VideoStills } from '../video_stills';
import { webClock } from './clock';
import type { Answer, Order } from './pose_worker';

/** Each worker holds a hundred megabytes, so it goes when nobody has asked for a while, as after a training. */
const idleMs = 30_000;
/** The first start loads 17 MB. One that never answers would keep every later one waiting. */
const longestOrderMs = 600_000;
/** A phone may refuse the graphics for minutes, and each start takes much power. */
const restartGapMs = 3000;
const disposedOf = 'The pose detector was disposed of';

export class WebPoseDetector implements PoseDetector {
  readonly #camera = new Finder();
  readonly #video = new Finder();

  constructor(private readonly stills: VideoStills) {}

  async initialize(config: DetectorConfig) {
    // Each picture by itself: after a jump, following a person from the last one finds nobody or the wrong place.
    this.#video.options = { ...optionsOf(config), numPoses: 1, runningMode: 'IMAGE' };
    await this.updateConfig(config);
  }

  async updateConfig(config: DetectorConfig) {
    this.#camera.options = { ...optionsOf(config), runningMode: 'VIDEO' };
    await this.#camera.configure();
  }

  processFrame(frame: VideoFrame, hidden?: Area) {
    return this.#camera.look(frame, hidden);
  }

  async detectPoseAtVideoTime(videoPath: string, timeMs: number) {
    const frame = await this.stills.at(videoPath, timeMs);
    return frame && this.#video.look(frame);
  }

  dispose() {
    this.#camera.dispose();
    this.#video.dispose();
  }
}

const optionsOf = (config: DetectorConfig): PoseLandmarkerOptions => ({
  numPoses: config.maxPoses,
  minPoseDetectionConfidence: config.minDetectionConfidence,
  minPosePresenceConfidence: config.minPresenceConfidence,
  minTrackingConfidence: config.minTrackingConfidence,
});

/** Looks at pictures in a worker of its own, which ends when it is idle and starts again by itself. */
class Finder {
  options: PoseLandmarkerOptions = {};
  #worker: PoseWorker | undefined;
  #startedAt = -Infinity;
  #timer = 0;
  #isDisposed = false;

  /** Starts the worker, or changes the one that runs. */
  async configure() {
    if (this.#worker?.hasCrashed) this.#end();
    try {
      await this.#carryOut({ options: this.options });
    } catch (error) {
      this.#end(); // A later picture tries again.
      if (!this.#isDisposed) missingCode.add(); // Its files may have gone with the last version.
      throw error;
    }
  }

  /** Takes the picture over. */
  async look(frame: VideoFrame, hidden?: Area): Promise<Detection> {
    try {
      if (!this.#worker || this.#worker.hasCrashed) {
        if (isRecent(webClock, this.#startedAt, restartGapMs)) {
          throw new Error('The pose detector failed right after its start');
        }
        await this.configure();
      }
      return (await this.#carryOut({ frame, hidden }, [frame]))!;
    } finally {
      frame.close(); // Does nothing if it was handed over.
    }
  }

  dispose() {
    this.#isDisposed = true;
    this.#end();
  }

  async #carryOut(order: Order, handedOver?: Transferable[]) {
    if (this.#isDisposed) throw new Error(disposedOf);
    this.#endAfter(longestOrderMs);
    if (!this.#worker) {
      this.#worker = new PoseWorker();
      this.#startedAt = webClock.now();
    }
    const worker = this.#worker;
    try {
      return await worker.carryOut(order, handedOver);
    } finally {
      if (worker === this.#worker) this.#endAfter(idleMs);
    }
  }

  #endAfter(ms: number) {
    clearTimeout(this.#timer);
    this.#timer = window.setTimeout(() => this.#end(), ms);
  }

  #end() {
    clearTimeout(this.#timer);
    this.#worker?.end();
    this.#worker = undefined;
  }
}

class PoseWorker {
  readonly #worker = new Worker(new URL('./pose_worker.ts', import.meta.url), { type: 'module' });
  readonly #waiting = new Map<number, { resolve(found?: Detection): void; reject(reason: Error): void }>();
  #lastId = 0;
  hasCrashed = false;

  constructor() {
    this.#worker.onmessage = ({ data }: MessageEvent<{ id: number; answer: Answer }>) => {
      const caller = this.#waiting.get(data.id);
      this.#waiting.delete(data.id);
      if ('error' in data.answer) {
        this.hasCrashed = true; // After an error the detector never works again, and a worker can start only one.
        caller?.reject(new Error(data.answer.error));
      } else caller?.resolve(data.answer.detection);
    };
    this.#worker.onerror = (event) => {
      this.hasCrashed = true;
      this.#fail(`The pose worker failed: ${event.message}`);
    };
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
    this.#fail(disposedOf);
  }

  #fail(reason: string) {
    for (const { reject } of this.#waiting.values()) reject(new Error(reason));
    this.#waiting.clear();
  }
}
