import { computed, effect, signal, type ReadonlySignal } from '@preact/signals';
import type { CameraService } from '../../detection/camera_service';
import type { DetectionEngine } from '../../detection/detection_engine';
import type { PoseDetectionService } from '../../detection/pose_detection_service';
import type { PosePreviewController } from '../../detection/pose_preview_controller';
import { translate } from '../../l10n/translate';
import type { Clock } from '../../platform/clock';
import { guarded } from '../../platform/log';
import { countKeyLandmarks, hasEnoughBodyLandmarks, keyLandmarks, standsReady } from '../../pose/compare/body_checks';
import { rangeOfMotion } from '../../pose/compare/range_of_motion';
import { type FollowAlongTrainingMode, followAlongTrainingModes } from '../../pose/follow_along_training_mode';
import type { PoseData } from '../../pose/pose_data';
import { torsoLandmarks } from '../../pose/pose_types';
import { showToast } from '../../ui/toast';
import { isLocked, type Phase, type Step } from './phase';

const holdMs = 1000;
/** For those of whom a table, a dress or a small room hides a part. */
const partHoldMs = 8000;
/** Told sooner that it begins, people would stop stepping back. */
const tellAfterMs = 3000;
/** Of the trunk, in sizes of the body. */
const mostSway = 0.15;

/** The camera before and during the training: which lens, how many people, and whether they stand where they should. */
export class TrainingCamera {
  readonly mode = signal<FollowAlongTrainingMode>('single');
  /** Whether people see their skeleton between the trainings. */
  readonly isSkeletonShown = signal(true);
  /** How much of the body is in sight; `isWholeBody` once it is all. */
  readonly landmarksInSight = computed(() => countKeyLandmarks(this.preview.poses.value[0]?.landmarks ?? []));
  readonly isWholeBody = computed(() => this.landmarksInSight.value === keyLandmarks.length);
  /** The person seems unable to show more: the training is about to begin. */
  readonly isPartEnough = signal(false);
  #endScan = () => {};
  readonly #letDetectorGo: () => void;

  constructor(
    readonly service: CameraService,
    /** Finds the people while no training runs. */
    readonly preview: PosePreviewController,
    private readonly detection: PoseDetectionService,
    private readonly engine: DetectionEngine,
    private readonly phase: ReadonlySignal<Phase>,
    private readonly clock: Clock,
  ) {
    this.#letDetectorGo = detection.use();
  }

  get playerCount() {
    return followAlongTrainingModes[this.mode.value].playerCount;
  }

  setMode = (mode: FollowAlongTrainingMode) => {
    if (isLocked(this.phase.peek())) return;
    this.mode.value = mode;
    this.engine.playerCount = this.playerCount;
    void guarded('PoseComparison', this.#lookForPlayers); // A detector that can't start is told of at the next start.
  };

  /** Between the trainings. A camera that couldn't be opened is tried again at the next start. */
  showPreview = async () => {
    if (this.service.errorMessage) return; // Or a phone that has just asked for permission would ask once more.
    await this.service.initialize();
    if (!this.service.isInitialized) return; // Whoever has left meanwhile needs no detector.
    if (isLocked(this.phase.peek())) return; // The training has the pictures now.
    this.preview.start();
    await guarded('PoseComparison', this.#lookForPlayers);
  };

  open: Step = async () => {
    await this.service.initialize();
    return this.service.isInitialized ? undefined : (this.service.errorMessage ?? translate('cameraNotReady'));
  };

  /**
   * The first step of a start. Resolves once the whole body has been in sight for a second, or enough of it to be compared for
   * some more, or the person closes the scan.
   */
  findStance: Step = async (run) => {
    let isClosed = false; // Some do that while the camera still opens.
    this.#endScan = () => (isClosed = true);
    const trouble = await this.open(run);
    if (trouble || run.aborted) return trouble;
    this.preview.start();
    if (isClosed) return undefined;
    let since = Infinity;
    let arrival: PoseData | undefined;
    let endWatches = () => {};
    try {
      return await new Promise<string | void>((resolve, reject) => {
        const endPoses = this.preview.poses.subscribe(([pose]) => {
          const now = this.clock.now();
          const upright = pose && this.service.standsUpright(pose) ? pose : undefined;
          since = upright && this.isWholeBody.peek() ? Math.min(since, now) : Infinity;
          if (!upright || !arrival || !isStillThere(upright, arrival)) arrival = upright;
          const stayedMs = upright && arrival ? upright.timestamp - arrival.timestamp : 0;
          this.isPartEnough.value = stayedMs >= tellAfterMs;
          if (now - since >= holdMs || stayedMs >= partHoldMs) resolve();
        });
        const endCamera = effect(() => {
          if (this.service.isClosed) resolve(this.service.errorMessage ?? translate('cameraNotReady'));
        });
        endWatches = () => {
          endPoses();
          endCamera();
        };
        this.#endScan = resolve;
        run.addEventListener('abort', () => resolve());
        this.#lookForPlayers().catch(reject);
      });
    } finally {
      endWatches();
      this.isPartEnough.value = false;
    }
  };

  /** The training begins at once, whatever is in sight. */
  skipScan = () => this.#endScan();

  switchLens = async () => {
    const phase = this.phase.peek();
    if (phase === 'ending' || phase === 'ended' || this.service.isInitializing || this.service.isSwitching) return;
    const camera = await this.service.switchCamera();
    if (camera) {
      this.engine.forgetUser();
      this.preview.poses.value = []; // Nobody is to see them over the other camera's picture.
    } else if (this.service.isInitialized) showToast(translate('noSwitchableCamera'));
  };

  /** Its light goes out. */
  close() {
    this.preview.stop();
    this.service.release();
  }

  onClose() {
    this.close();
    this.#letDetectorGo();
  }

  readonly #lookForPlayers = () => {
    this.preview.setMaxPoses(this.playerCount);
    return this.detection.applyPreviewMaxPoses(this.playerCount);
  };
}

/** Ready to train where they arrived, with enough of them in sight for that. */
const isStillThere = (pose: PoseData, arrival: PoseData) =>
  hasEnoughBodyLandmarks(pose) && standsReady(pose) && rangeOfMotion([arrival, pose], torsoLandmarks) < mostSway;
