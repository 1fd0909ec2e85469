import { median } from '../platform/numbers';
import { roundHalfAway } from '../platform/rounding';
import { findLandmark, type PoseData, type PoseLandmarkData, type PoseLandmarkType } from '../pose/pose_data';
import { angleRadians, type Place } from '../pose/pose_types';
import { axisLabels } from '../report/settlement_axes';
import { frameJson, type StickFigureFrame } from '../report/stick_figure_frame';

/** How reports of the posture test are told from those of trainings. */
export const postureCourseCode = 'posture-baseline';

/** Stored and compared as they stand. */
type ShoulderVerdict = '未判断' | '左肩较高' | '右肩较高' | '双肩基本水平';
type KneeVerdict = '未判断' | '膝内扣倾向' | '正常';

export interface PostureReport {
  axes: { key: 'symmetry'; label: string; score: number }[];
  posture: {
    shoulder: ShoulderVerdict;
    knee: KneeVerdict;
    /** Can only be seen from the side. */
    pelvis: '未检测';
    /** 0..100 */
    symmetry: number | null;
  };
  /** The person standing. */
  standFrame?: StickFigureFrame;
  courseCode: typeof postureCourseCode;
}

const samplesNeeded = 3;

/** Measures somebody who faces the camera. What it finds are tendencies, to be compared with later ones. */
export class PostureBaseline {
  /** Degrees against the trunk, as the phone may lean; above 0 when the left shoulder is the higher one. */
  readonly #shoulderTilts: number[] = [];
  /** Degrees by which the hips are turned, as the detector guesses: about twice what they really are. */
  readonly #turns: number[] = [];
  /** How far the knees are apart, in parts of the distance between the ankles. */
  readonly #kneeRatios: number[] = [];
  #standFrame: StickFigureFrame | undefined;
  /** Degrees, of both arms together where they were highest, and how much they differed there. */
  #bestArmSum = 0;
  #armDiff = 0;

  addStand(pose: PoseData) {
    const points = placesOf(pose, ['leftShoulder', 'rightShoulder', 'leftHip', 'rightHip']);
    if (!points) return;
    const [leftShoulder, rightShoulder, leftHip, rightHip] = points;
    if (Math.abs(rightShoulder.x - leftShoulder.x) < 1) return;
    const againstHips = tilt(leftShoulder, rightShoulder) - tilt(leftHip, rightHip);
    const againstSides =
      (angle(leftShoulder, rightShoulder, rightHip) - angle(rightShoulder, leftShoulder, leftHip)) / 2;
    // Hips are seen badly below clothes, and weight on one leg moves them: only what shows in both ways counts.
    this.#shoulderTilts.push(median([0, againstHips, againstSides]));
    const depth = (rightHip.z - leftHip.z) * pose.imageSize.width;
    this.#turns.push(toDegrees(Math.atan2(depth, Math.abs(rightHip.x - leftHip.x))));
    this.#standFrame = frameJson(pose) ?? this.#standFrame;
  }

  addSquat(pose: PoseData) {
    const points = placesOf(pose, ['leftHip', 'leftKnee', 'leftAnkle', 'rightHip', 'rightKnee', 'rightAnkle']);
    if (!points) return;
    const [leftHip, leftKnee, leftAnkle, rightHip, rightKnee, rightAnkle] = points;
    const bend = (angle(leftHip, leftKnee, leftAnkle) + angle(rightHip, rightKnee, rightAnkle)) / 2;
    const ankleSpread = Math.abs(leftAnkle.x - rightAnkle.x);
    if (bend > 140 || ankleSpread < 1) return;
    this.#kneeRatios.push(Math.abs(leftKnee.x - rightKnee.x) / ankleSpread);
  }

  addArm(pose: PoseData) {
    const points = placesOf(pose, ['leftHip', 'leftShoulder', 'leftElbow', 'rightHip', 'rightShoulder', 'rightElbow']);
    if (!points) return;
    const [leftHip, leftShoulder, leftElbow, rightHip, rightShoulder, rightElbow] = points;
    const left = angle(leftHip, leftShoulder, leftElbow);
    const right = angle(rightHip, rightShoulder, rightElbow);
    if (left + right <= this.#bestArmSum) return;
    this.#bestArmSum = left + right;
    this.#armDiff = Math.abs(left - right);
  }

  get shoulder(): ShoulderVerdict {
    if (this.#shoulderTilts.length < samplesNeeded) return '未判断';
    if (Math.abs(median(this.#turns)) > 30) return '未判断'; // The nearer shoulder looks higher, or lower.
    const higherBy = median(this.#shoulderTilts);
    if (Math.abs(higherBy) <= 3) return '双肩基本水平';
    return higherBy > 0 ? '左肩较高' : '右肩较高';
  }

  get knee(): KneeVerdict {
    if (this.#kneeRatios.length < samplesNeeded) return '未判断';
    return median(this.#kneeRatios) < 0.75 ? '膝内扣倾向' : '正常';
  }

  /** How alike both arms are raised, from 0 to 100. Nothing if they never were. */
  get symmetry(): number | null {
    if (this.#bestArmSum < 120) return null;
    return roundHalfAway((1 - Math.min(this.#armDiff, 30) / 30) * 100);
  }

  get measured() {
    return this.shoulder !== '未判断' || this.knee !== '未判断' || this.symmetry !== null;
  }

  rxReport(): PostureReport {
    const { shoulder, knee, symmetry } = this;
    return {
      axes: symmetry === null ? [] : [{ key: 'symmetry', label: axisLabels.symmetry, score: symmetry }],
      posture: { shoulder, knee, pelvis: '未检测', symmetry },
      ...(this.#standFrame && { standFrame: this.#standFrame }),
      courseCode: postureCourseCode,
    };
  }
}

/** Nothing unless all of them are in sight. Beside the picture the detector guesses, and may call it seen. */
function placesOf<const Types extends readonly PoseLandmarkType[]>({ landmarks, imageSize }: PoseData, types: Types) {
  const isInSight = ({ x, y, visibility }: PoseLandmarkData) =>
    visibility >= 0.5 && x >= 0 && x <= imageSize.width && y >= 0 && y <= imageSize.height;
  const found = types.map((type) => findLandmark(landmarks, type));
  if (!found.every((landmark) => landmark && isInSight(landmark))) return undefined;
  return found as { -readonly [I in keyof Types]: PoseLandmarkData };
}

/** Of a line across the picture, in degrees */
const tilt = (left: Place, right: Place) => toDegrees(Math.atan2(right.y - left.y, Math.abs(right.x - left.x)));

const toDegrees = (radians: number) => (radians * 180) / Math.PI;

/** Points that lie on each other tell of no bend. */
const angle = (first: Place, vertex: Place, last: Place) =>
  [first, last].some(({ x, y }) => x === vertex.x && y === vertex.y)
    ? 180
    : toDegrees(angleRadians(first, vertex, last));
