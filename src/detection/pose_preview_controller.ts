import { signal } from '@preact/signals';
import type { Clock } from '../platform/clock';
import { clamp } from '../platform/numbers';
import { hasAssignableTorso, hasDrawableTorso } from '../pose/compare/body_checks';
import type { PoseData } from '../pose/pose_data';
import type { CameraService } from './camera_service';
import { PictureQueue } from './picture_queue';
import type { PoseDetectionService } from './pose_detection_service';

/** Finds the people before the camera while no training runs. */
export class PosePreviewController {
  /** Those of the last picture; a new list for each picture that was looked at. */
  readonly poses = signal<readonly PoseData[]>([]);
  #maxPoses = 1;
  readonly #pictures: PictureQueue;

  constructor(
    private readonly poseService: PoseDetectionService,
    private readonly camera: CameraService,
    clock: Clock,
  ) {
    this.#pictures = new PictureQueue(this.#look, clock);
  }

  /** From one to four people. */
  setMaxPoses(count: number) {
    this.#maxPoses = clamp(count, 1, 4);
  }

  start() {
    if (this.camera.isInitialized) this.camera.startStream(this.#onPicture);
  }

  stop({ clearPoses = true } = {}) {
    this.camera.stopStream(this.#onPicture);
    this.#pictures.clear();
    if (clearPoses && this.poses.value.length) this.poses.value = [];
  }

  readonly #onPicture = (picture: VideoFrame) => this.#pictures.add(picture, this.#maxPoses);

  readonly #look = async (picture: VideoFrame) => {
    const found = await this.poseService.processCameraPlanes(picture);
    if (!this.camera.isStreamingTo(this.#onPicture)) return;
    const isUsable = this.#maxPoses === 1 ? hasDrawableTorso : hasAssignableTorso;
    this.poses.value = found.filter((pose) => isUsable(pose.landmarks));
  };
}
