import { signal } from '@preact/signals';
import type { CameraService } from '../../detection/camera_service';
import type { PoseDetectionService } from '../../detection/pose_detection_service';
import type { PosePreviewController } from '../../detection/pose_preview_controller';
import { PostureBaseline } from '../../detection/posture_baseline';
import { translate } from '../../l10n/translate';
import type { Clock } from '../../platform/clock';
import { logError } from '../../platform/log';
import { Newest } from '../../platform/newest';
import type { PoseData } from '../../pose/pose_data';

export const steps = [
  { title: 'postureStand', how: 'postureStandHow', sample: 'addStand' },
  { title: 'postureSquat', how: 'postureSquatHow', sample: 'addSquat' },
  { title: 'postureArms', how: 'postureArmsHow', sample: 'addArm' },
] as const;

const stepSeconds = 20;
export const testSeconds = steps.length * stepSeconds;
/** Before, people still read what to do: that isn't measured. */
const measuredSeconds = 17;

export interface Measurement {
  baseline: PostureBaseline;
  startedAt: number;
}

/** Leads through the steps of the posture test and measures what the camera sees. */
export class PostureRun {
  readonly step = signal(0);
  readonly secondsLeft = signal(stepSeconds);
  readonly #detectorFailed = signal(false);
  readonly #openings = new Newest();
  #baseline = new PostureBaseline();
  #startedAt: number | undefined;
  #onEnd: (measured: Measurement) => void = () => {};

  constructor(
    readonly camera: CameraService,
    private readonly preview: PosePreviewController,
    private readonly detection: Pick<PoseDetectionService, 'applyPreviewMaxPoses'>,
    private readonly clock: Clock,
  ) {
    preview.poses.subscribe(([pose]) => pose && this.#measure(pose));
  }

  /** Whoever the camera sees now */
  get pose(): PoseData | undefined {
    return this.preview.poses.value[0];
  }

  /** Why the test can't go on, in the person's language */
  get problem() {
    return this.#detectorFailed.value ? translate('postureDetectorFailed') : this.camera.errorMessage;
  }

  get isReading() {
    return this.secondsLeft.value > measuredSeconds;
  }

  /** Resolves after the last step. */
  start(): Promise<Measurement> {
    this.step.value = 0;
    this.#baseline = new PostureBaseline();
    this.#startedAt = undefined;
    void this.resume();
    return new Promise((resolve) => (this.#onEnd = resolve));
  }

  /** Begins the current step anew; what was measured before stays. */
  resume = async () => {
    this.pause();
    const turn = this.#openings.begin();
    this.secondsLeft.value = stepSeconds;
    this.#detectorFailed.value = false;
    try {
      await this.detection.applyPreviewMaxPoses(1);
    } catch (error) {
      logError('posture test', error);
      if (!turn.aborted) this.#detectorFailed.value = true;
      return;
    }
    if (turn.aborted) return;
    await this.camera.initialize();
    if (turn.aborted || !this.camera.isInitialized) return;
    this.#startedAt ??= this.clock.now();
    this.preview.start();
    turn.addEventListener('abort', this.clock.every(1000, this.#tick));
  };

  /** Lets go of the camera. */
  pause() {
    this.#openings.cancel();
    this.preview.stop();
    this.camera.release();
  }

  #measure(pose: PoseData) {
    if (!this.isReading) this.#baseline[steps[this.step.value]!.sample](pose);
  }

  readonly #tick = () => {
    if (!this.camera.isInitialized) this.pause(); // Another app took it.
    else if (this.secondsLeft.value >= 2) this.secondsLeft.value--;
    else if (this.step.value < steps.length - 1) {
      this.step.value++;
      this.secondsLeft.value = stepSeconds;
    } else {
      this.pause();
      this.#onEnd({ baseline: this.#baseline, startedAt: this.#startedAt! });
    }
  };
}
