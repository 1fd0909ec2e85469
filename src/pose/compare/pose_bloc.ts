import { batch, signal } from '@preact/signals';
import type { PoseData } from '../pose_data';
import type { PoseComparisonResult } from '../pose_types';

/** The colour of the border around the camera's picture: nothing to judge, a good form, or a correction due. */
export type FormBorderState = 'idle' | 'good' | 'bad';

/** What the training screen draws of the detection. The engine reports here, the screen reads. */
export class PoseBloc {
  readonly state = signal<'PoseInitial' | 'DetectionInProgress' | 'DetectionPaused'>('PoseInitial');
  readonly isDetecting = signal(false);
  readonly targetPose = signal<PoseData | undefined>(undefined);
  readonly userPose = signal<PoseData | undefined>(undefined);
  readonly comparisonResult = signal<PoseComparisonResult | undefined>(undefined);

  startDetection() {
    batch(() => {
      this.state.value = 'DetectionInProgress';
      this.isDetecting.value = true;
    });
  }

  /** Keeps the poses on the screen, for the session goes on later. */
  pauseDetection() {
    this.isDetecting.value = false;
  }

  stopDetection() {
    batch(() => {
      this.state.value = 'DetectionPaused';
      this.isDetecting.value = false;
      this.#show({});
    });
  }

  /** Shows just what is given: a pose or a result left out disappears. Does nothing unless a session is on. */
  updateDisplaySnapshot(snapshot: DisplaySnapshot) {
    if (this.state.value === 'DetectionInProgress') this.#show(snapshot);
  }

  #show({ targetPose, userPose, comparisonResult }: DisplaySnapshot) {
    batch(() => {
      this.targetPose.value = targetPose;
      this.userPose.value = userPose;
      this.comparisonResult.value = comparisonResult;
    });
  }
}

export interface DisplaySnapshot {
  readonly targetPose?: PoseData | undefined;
  readonly userPose?: PoseData | undefined;
  readonly comparisonResult?: PoseComparisonResult | undefined;
}
