import { computed, effect, signal, untracked, type ReadonlySignal } from '@preact/signals';
import type { DetectionEngine } from '../../detection/detection_engine';
import { isCompared } from '../../detection/detection_session';
import type { MainViewAutoSwitcher } from '../../detection/main_view_auto_switcher';
import { translateWithParams } from '../../l10n/translate';
import type { Clock } from '../../platform/clock';
import { CorrectionSwapCue } from '../../pose/coach/follow_along_cues';
import type { LocalCoachingCopy } from '../../pose/coach/local_coaching_copy';
import { jointName } from '../../pose/joint_name';
import type { PoseComparisonResult } from '../../pose/pose_types';
import type { LessonVideo } from './lesson_video';
import type { Phase } from './phase';

const lookMs = 400;
/** Whoever does better isn't corrected. */
export const goodScore = 0.7;
/** After a stop the shown score climbs for some seconds, however well the person does. */
export const isClimbing = ({ similarityScore, instantScore = 0 }: PoseComparisonResult) =>
  instantScore >= goodScore && instantScore > similarityScore + 0.15;

/** The joint that is furthest off. */
export interface Correction {
  readonly joint: string;
  /** How far, in whole degrees. */
  readonly degrees: number;
  /** What to do, in the person's language. */
  readonly text: string;
}

/** Chooses what is shown large during a training: the video, or the camera for a while. */
export class MainView {
  readonly correction = signal<Correction | undefined>(undefined);
  /** Also while a correction is shown. */
  readonly isCameraLarge = computed(() => {
    const isOver = this.phase.value === 'ending' || this.phase.value === 'ended';
    return !isOver && (this.switcher.cameraIsMain.value || this.correction.value !== undefined);
  });

  readonly #cue = new CorrectionSwapCue();
  readonly #endWatch: () => void;

  constructor(
    private readonly engine: DetectionEngine,
    private readonly video: Pick<LessonVideo, 'isPlaying' | 'positionMs'>,
    private readonly switcher: MainViewAutoSwitcher,
    private readonly copy: LocalCoachingCopy,
    private readonly phase: ReadonlySignal<Phase>,
    private readonly clock: Clock,
  ) {
    this.#endWatch = effect(() => {
      if (phase.value === 'preparing') untracked(this.#reset);
      if (phase.value !== 'running') return undefined;
      untracked(this.#look);
      const endLooks = clock.every(lookMs, this.#look);
      return () => {
        endLooks();
        untracked(this.#reset);
      };
    });
  }

  /** The person taps the small view. Their choice holds until the next pause or start. */
  swap = () => {
    const wasLarge = this.isCameraLarge.peek();
    if (this.correction.peek()) {
      this.#cue.dismiss(this.clock.now());
      this.correction.value = undefined;
    }
    if (this.isCameraLarge.peek() === wasLarge) this.switcher.pinManualToggle();
  };

  onClose() {
    this.#endWatch();
  }

  readonly #look = () => {
    const { isRunning, session } = this.engine;
    this.switcher.evaluate({
      trainingActive: isRunning,
      // A video that waits isn't looked at again, and still shows the coach.
      lastReferencePoseAt: this.video.isPlaying ? session?.reference.lastFoundAt : this.clock.now(),
      lastUserPoseAt: session?.lastUserPoseAt,
    });
    this.#correct();
  };

  #correct() {
    const { comparisonResult, isUserMissing, isUserStill } = this.engine.display;
    const result = comparisonResult.peek();
    const differences = result?.jointAnglesDifference ?? {};
    const isFollowing = isCompared(this.video, this.engine);
    const { playerCount, session } = this.engine;
    const isMoving = !isUserMissing.peek() && !isUserStill.peek() && !session?.isUserListening;
    const isJudged = isFollowing && playerCount === 1 && isMoving;
    const worst = isJudged ? CorrectionSwapCue.worstJoint(differences) : undefined;
    if (!isFollowing) this.#cue.dismiss(this.clock.now()); // It was about the movement before.
    const isWrong = worst !== undefined && result!.similarityScore < goodScore && !isClimbing(result!);
    this.#cue.tick(isWrong, this.clock.now());

    const shown = this.correction.peek();
    const joint = worst?.joint ?? shown?.joint;
    if (!this.#cue.active || !joint) {
      this.correction.value = undefined;
      return;
    }
    const difference = differences[joint];
    const degrees = difference === undefined ? (shown?.degrees ?? 0) : Math.round(Math.abs(difference));
    if (shown?.joint === joint && shown.degrees === degrees) return;
    const text = shown?.joint === joint ? shown.text : this.#advice(joint, difference ?? 0);
    this.correction.value = { joint, degrees, text };
  }

  #advice(joint: string, difference: number) {
    const hint = this.copy.realtimeJointFocus(joint, difference);
    return hint ?? translateWithParams('correctionCheck', { joint: jointName(joint) });
  }

  readonly #reset = () => {
    this.switcher.reset();
    this.#cue.reset();
    this.correction.value = undefined;
  };
}
