/** The body's 33 landmarks, in the order in which the detector lists them. */
export const poseLandmarkTypes = [
  'nose',
  'leftEyeInner',
  'leftEye',
  'leftEyeOuter',
  'rightEyeInner',
  'rightEye',
  'rightEyeOuter',
  'leftEar',
  'rightEar',
  'mouthLeft',
  'mouthRight',
  'leftShoulder',
  'rightShoulder',
  'leftElbow',
  'rightElbow',
  'leftWrist',
  'rightWrist',
  'leftPinky',
  'rightPinky',
  'leftIndex',
  'rightIndex',
  'leftThumb',
  'rightThumb',
  'leftHip',
  'rightHip',
  'leftKnee',
  'rightKnee',
  'leftAnkle',
  'rightAnkle',
  'leftHeel',
  'rightHeel',
  'leftFootIndex',
  'rightFootIndex',
] as const;

export type PoseLandmarkType = (typeof poseLandmarkTypes)[number];

/** These are guessed more often than the rest, wildly so when they are out of view: they have to be seen more clearly. */
export const handsAndFeet: ReadonlySet<PoseLandmarkType> = new Set(
  poseLandmarkTypes.filter((type) => /Wrist|Pinky|Index|Thumb|Ankle|Heel/.test(type)),
);

/** One detected landmark. */
export interface PoseLandmarkData {
  readonly type: PoseLandmarkType;
  /** Pixels of the detected image, to the right. */
  readonly x: number;
  /** Pixels of the detected image, downwards. */
  readonly y: number;
  /** Depth as the detector gives it, unscaled. */
  readonly z: number;
  /** 0..1 */
  readonly visibility: number;
}

/** One detected pose. Never changed once made: what is worked out from it is kept per object. */
export interface PoseData {
  readonly landmarks: readonly PoseLandmarkData[];
  readonly score: number;
  /** When the pose was produced, in milliseconds since 1970. */
  readonly timestamp: number;
  readonly imageSize: { readonly width: number; readonly height: number };
  /** The image came mirrored from a front camera. */
  readonly isMirrored: boolean;
  /** Where the lesson's video shows the coach like that. People before the camera have none. */
  readonly videoTimeMs?: number | undefined;
}

export function findLandmark(landmarks: readonly PoseLandmarkData[], type: PoseLandmarkType) {
  return landmarks.find((landmark) => landmark.type === type);
}
