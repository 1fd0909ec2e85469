import { type MessageKey, translate } from '../l10n/translate';

const names: Record<string, MessageKey> = {
  leftElbow: 'jointLeftElbow',
  rightElbow: 'jointRightElbow',
  leftKnee: 'jointLeftKnee',
  rightKnee: 'jointRightKnee',
  leftShoulder: 'jointLeftShoulder',
  rightShoulder: 'jointRightShoulder',
  leftHip: 'jointLeftHip',
  rightHip: 'jointRightHip',
  torso: 'jointTorso',
  hipOpen: 'jointHipOpen',
  shoulderOpen: 'jointShoulderOpen',
};

/** What people call a joint that is compared; the key itself if there is no name. */
export function jointName(joint: string) {
  const name = names[joint];
  return name ? translate(name) : joint;
}
