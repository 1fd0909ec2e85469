import type { PoseData } from './pose_data';

/** Only their trunk is seen. The score is what a comparison with the coach is to find. */
export function someone(score: number, { x = 10, visibility = 0.9 } = {}): PoseData {
  const torso = ['leftShoulder', 'rightShoulder', 'leftHip', 'rightHip'] as const;
  const landmarks = torso.map((type) => ({ type, x, y: 10, z: 0, visibility }));
  return { landmarks, score, timestamp: 0, imageSize: { width: 640, height: 480 }, isMirrored: false };
}
