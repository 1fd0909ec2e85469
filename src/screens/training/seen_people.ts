import { isCompared } from '../../detection/detection_session';
import { translateWithParams } from '../../l10n/translate';
import { hasDrawableTorso, selectBestPose } from '../../pose/compare/body_checks';
import type { FormBorderState } from '../../pose/compare/pose_bloc';
import { jointName } from '../../pose/joint_name';
import type { PoseData } from '../../pose/pose_data';
import { slotColor } from '../../pose/record/pk_session_summary';
import type { SeenPerson } from '../shared/pose_skeleton_dots';
import { leaderOf } from './hud_cue';
import { type Correction, goodScore, isClimbing } from './main_view';
import { isLocked, isTraining } from './phase';
import type { TrainingParts } from './training_controller';

// All of these read signals: called while a view is drawn, they are called again when something changes.

type People<Person> = readonly (Person | undefined)[];
const nobody: People<never> = [];

/** Whom the camera sees now, each at their own place. */
export function peopleInSight({ flow, camera, engine, match }: TrainingParts): People<PoseData> {
  if (camera.playerCount > 1) {
    void match.scorer.entries.value; // The snapshots are no signal. This one changes with them.
    return engine.poseAssigner.lastSnapshots.map(({ pose }) => pose);
  }
  if (isTraining(flow.phase.value)) return [engine.display.userPose.value];
  return [selectBestPose(camera.preview.poses.value)];
}

/**
 * Whose joints are marked over the camera's picture: everybody's before a training, if they like to see that; then only
 * for a moment now and again, or while a joint is corrected.
 */
export function markedPeople(training: TrainingParts): People<PoseData & SeenPerson> {
  const { flow, camera, engine, mainView, live, match } = training;
  const isBefore = !isLocked(flow.phase.value);
  const correction = mainView.correction.value;
  const pulse = live.pulse.value;
  if (isBefore ? !camera.isSkeletonShown.value : !correction && !pulse) return nobody;

  const isAlone = camera.playerCount === 1;
  const winner = match.roundWon.value?.winnerSlot;
  return peopleInSight(training).map((pose, slot) => {
    const jointAngles = correction ? engine.display.comparisonResult.value?.jointAnglesDifference : pulse?.[slot];
    const isMarked = isBefore || Object.keys(jointAngles ?? {}).length > 0;
    if (!isMarked || !pose || !hasDrawableTorso(pose.landmarks)) return undefined;
    const focus = correction && { joint: correction.joint, label: labelOf(correction) };
    if (isAlone) return { ...pose, jointAngles, focus };
    return { ...pose, jointAngles, color: slotColor(slot), isHighlighted: slot === winner };
  });
}

const labelOf = ({ joint, degrees }: Correction) =>
  `${translateWithParams('correctionOff', { joint: jointName(joint) })} ${degrees}°`;

/**
 * How well the person does, or the player who leads, for the border around their picture. Who only listens or rests does
 * nothing wrong, nor does anybody in the first seconds, while they find into the movement.
 */
export function formOf({ flow, camera, engine, mainView, match, video }: TrainingParts): FormBorderState {
  const { isUserMissing, comparisonResult, targetPose } = engine.display;
  if (flow.phase.value !== 'running' || isUserMissing.value || !isCompared(video, engine)) return 'idle';
  if (mainView.correction.value) return 'bad';
  const isAlone = camera.playerCount === 1;
  const result = comparisonResult.value;
  const score = isAlone ? result?.similarityScore : leaderOf(match.scorer.entries.value)?.score;
  if (score === undefined) return 'idle';
  if (score >= goodScore) return 'good';
  const { canDeliverCoaching, isUserListening } = engine.session ?? {};
  const isExcused = isUserListening || (result && isClimbing(result));
  return targetPose.value && canDeliverCoaching && !isExcused ? 'bad' : 'idle';
}
