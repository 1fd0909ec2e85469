import { batch, signal } from '@preact/signals';
import type { PoseData } from '../pose_data';
import type { PoseComparisonResult } from '../pose_types';

/** The colour of the border around the camera's picture: nothing to judge, a good form, or a correction due. */
export type FormBorderState = 'idle' | 'good' | 'bad';

/** What the training screen shows of the detection. The engine reports here, views read nothing else of it. */
export class PoseBloc {
  readonly state = signal<'PoseInitial' | 'DetectionInProgress' | 'DetectionPaused'>('PoseInitial');
  readonly isDetecting = signal(false);
  readonly targetPose = signal<PoseData | undefined>(undefined);
  readonly userPose = signal<PoseData | undefined>(undefined);
  readonly comparisonResult = signal<PoseComparisonResult | undefined>(undefined);
  /** The person has been out of sight for a while. Like the next three, never true in a pause. */
  readonly isUserMissing = signal(false);
  /** The person just stands there while there is something to follow. */
  readonly isUserStill = signal(false);
  /** The person moves along, but much less than before. */
  readonly userAmplitudeDropped = signal(false);
  /** Another app has taken the camera, or it didn't open. Once it is open again, all goes on by itself. */
  readonly isCameraLost = signal(false);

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

  /** Shows just what is given: what is left out disappears. Does nothing unless a session is on. */
  updateDisplaySnapshot(snapshot: DisplaySnapshot) {
    if (this.state.value === 'DetectionInProgress') this.#show(snapshot);
  }

  #show(snapshot: DisplaySnapshot) {
    batch(() => {
      this.targetPose.value = snapshot.targetPose;
      this.userPose.value = snapshot.userPose;
      this.comparisonResult.value = snapshot.comparisonResult;
      this.isUserMissing.value = snapshot.isUserMissing === true;
      this.isUserStill.value = snapshot.isUserStill === true;
      this.userAmplitudeDropped.value = snapshot.userAmplitudeDropped === true;
      this.isCameraLost.value = snapshot.isCameraLost === true;
    });
  }
}

export interface DisplaySnapshot {
  readonly targetPose?: PoseData | undefined;
  readonly userPose?: PoseData | undefined;
  readonly comparisonResult?: PoseComparisonResult | undefined;
  readonly isUserMissing?: boolean;
  readonly isUserStill?: boolean;
  readonly userAmplitudeDropped?: boolean;
  readonly isCameraLost?: boolean;
}
