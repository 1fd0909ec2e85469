import { signal } from '@preact/signals';
import type { Clock } from '../platform/clock';
import { clamp } from '../platform/numbers';
import { hasAssignableTorso, hasDrawableTorso } from '../pose/body_checks';
import type { PoseData } from '../pose/pose_data';
import type { CameraService } from './camera_service';
import type { PoseDetectionService } from './pose_detection_service';

/** Finds the people before the camera while no training runs. */
export class PosePreviewController {
  /** Those of the last picture; a new list for each picture that was looked at. */
  readonly poses = signal<readonly PoseData[]>([]);
  #maxPoses = 1;
  #isBusy = false;
  #lastFrameAt = -Infinity;

  constructor(
    private readonly poseService: PoseDetectionService,
    private readonly camera: CameraService,
    private readonly clock: Clock,
  ) {}

  /** From one to four people. */
  setMaxPoses(count: number) {
    this.#maxPoses = clamp(count, 1, 4);
  }

  start() {
    if (this.camera.isInitialized) this.camera.startStream(this.#onImage);
  }

  stop({ clearPoses = true } = {}) {
    this.camera.stopStream(this.#onImage);
    this.#lastFrameAt = -Infinity;
    if (clearPoses && this.poses.value.length) this.poses.value = [];
  }

  readonly #onImage = (image: VideoFrame) => {
    const now = this.clock.now();
    if (this.#isBusy || now - this.#lastFrameAt < (this.#maxPoses === 1 ? 60 : 80)) return;
    this.#lastFrameAt = now;
    void this.#detect(image.clone());
  };

  async #detect(image: VideoFrame) {
    this.#isBusy = true;
    const found = await this.poseService.processCameraPlanes(image);
    this.#isBusy = false;
    if (!this.camera.isStreamingTo(this.#onImage)) return;
    const isUsable = this.#maxPoses === 1 ? hasDrawableTorso : hasAssignableTorso;
    this.poses.value = found.filter((pose) => isUsable(pose.landmarks));
  }
}
