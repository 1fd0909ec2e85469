import { bodyLandmarks, type JointKey, limbJoints } from '../pose_types';
import type { BodyPose } from './body_pose';

/** What counts depends on the kind of pose: in a squat the knees do, the hands hardly. */
export interface ActionProfile {
  landmarks: readonly LandmarkRule[];
  /** How much a difference in depth counts against one in the image. */
  depthScale: number;
  /** How wide a landmark may miss its place, in body units. */
  positionSigma: number;
  /** The share of the positional score that is lost if no landmark can be compared. */
  missingPenalty: number;
  joints: Readonly<Record<JointKey, JointRule>>;
}

interface LandmarkRule {
  type: (typeof bodyLandmarks)[number];
  weight: number;
  /** Poses of this kind often hide the landmark: its absence costs nothing. */
  mayBeMissing: boolean;
}

/** Angles in degrees. */
interface JointRule {
  weight: number;
  /** A joint this far off is half right; `slope` says how gently its score falls around there. */
  midpoint: number;
  slope: number;
  /** A joint further off than this is corrected, strongly or mildly. */
  strictTolerance: number;
  minorTolerance: number;
}

type Limb = 'Shoulder' | 'Elbow' | 'Wrist' | 'Hip' | 'Knee' | 'Ankle';
type Joint = 'torso' | 'Shoulder' | 'Elbow' | 'Hip' | 'Knee';

const landmarkWeights: Record<Limb, number> = {
  Shoulder: 1.35,
  Elbow: 1.3,
  Wrist: 1.4,
  Hip: 1.25,
  Knee: 1.05,
  Ankle: 0.8,
};
const usualJoint: JointRule = { weight: 1, midpoint: 52, slope: 18, strictTolerance: 24, minorTolerance: 15 };

function limbOf(name: string) {
  return name.replace(/^(left|right)/, '');
}

function profile(emphasis: {
  landmarkFactors: Partial<Record<Limb, number>>;
  mayBeMissing: Limb[];
  depthScale: number;
  sigmaFactor: number;
  missingFactor: number;
  joints: Partial<Record<Joint, Partial<JointRule>>>;
}): ActionProfile {
  const jointRule = (key: JointKey) => ({ ...usualJoint, ...emphasis.joints[limbOf(key) as Joint] });
  return {
    landmarks: bodyLandmarks.map((type) => {
      const limb = limbOf(type) as Limb;
      return {
        type,
        weight: landmarkWeights[limb] * (emphasis.landmarkFactors[limb] ?? 1),
        mayBeMissing: emphasis.mayBeMissing.includes(limb),
      };
    }),
    depthScale: emphasis.depthScale,
    positionSigma: 0.62 * emphasis.sigmaFactor,
    missingPenalty: 0.22 * emphasis.missingFactor,
    joints: Object.fromEntries(
      [...limbJoints.map((joint) => joint.vertex), 'torso' as const].map((key) => [key, jointRule(key)]),
    ) as Record<JointKey, JointRule>,
  };
}

export const actionProfiles = {
  general: profile({
    landmarkFactors: {},
    mayBeMissing: [],
    depthScale: 1,
    sigmaFactor: 1,
    missingFactor: 1,
    joints: {},
  }),
  forwardFold: profile({
    landmarkFactors: { Wrist: 0.72, Ankle: 0.72 },
    mayBeMissing: ['Wrist', 'Ankle'],
    depthScale: 0.38,
    sigmaFactor: 1.18,
    missingFactor: 0.55,
    joints: {
      torso: { weight: 0.42, midpoint: 62, slope: 24, strictTolerance: 34, minorTolerance: 23 },
      Hip: { weight: 1.25 },
      Knee: { weight: 1.12 },
      Shoulder: { weight: 0.88 },
      Elbow: { weight: 0.82 },
    },
  }),
  squat: profile({
    landmarkFactors: { Wrist: 0.75, Hip: 1.16, Knee: 1.16 },
    mayBeMissing: ['Wrist'],
    depthScale: 0.55,
    sigmaFactor: 1.1,
    missingFactor: 0.72,
    joints: {
      torso: { weight: 0.72, midpoint: 58, slope: 22, strictTolerance: 30, minorTolerance: 19 },
      Hip: { weight: 1.18 },
      Knee: { weight: 1.28 },
      Shoulder: { weight: 0.95 },
      Elbow: { weight: 0.95 },
    },
  }),
  overheadReach: profile({
    landmarkFactors: { Wrist: 1.45, Elbow: 1.28, Shoulder: 1.28, Hip: 0.72, Ankle: 0.72 },
    mayBeMissing: ['Ankle'],
    depthScale: 0.72,
    sigmaFactor: 1.08,
    missingFactor: 0.78,
    joints: {
      torso: { weight: 0.82 },
      Hip: { weight: 0.92 },
      Knee: { weight: 0.92 },
      Shoulder: { weight: 1.28, midpoint: 42, slope: 22, strictTolerance: 30, minorTolerance: 19 },
      Elbow: { weight: 1.08, midpoint: 46 },
    },
  }),
};

export function actionProfileOf({ angles, points }: BodyPose): ActionProfile {
  const hipAngle = Math.min(angles.get('leftHip') ?? 180, angles.get('rightHip') ?? 180);
  if ((angles.get('torso') ?? 0) >= 24 && hipAngle <= 145) return actionProfiles.forwardFold;

  const kneeAngle = Math.min(angles.get('leftKnee') ?? 180, angles.get('rightKnee') ?? 180);
  if (kneeAngle <= 132) return actionProfiles.squat;

  const isRaised = (side: 'left' | 'right') => {
    const shoulder = points.get(`${side}Shoulder`);
    const elbow = points.get(`${side}Elbow`);
    const wrist = points.get(`${side}Wrist`);
    if (!shoulder || !wrist) return false;
    const isElbowUp = elbow !== undefined && shoulder.y - elbow.y > 0.02;
    return shoulder.y - wrist.y > (isElbowUp ? 0.05 : 0.08);
  };
  return isRaised('left') || isRaised('right') ? actionProfiles.overheadReach : actionProfiles.general;
}
