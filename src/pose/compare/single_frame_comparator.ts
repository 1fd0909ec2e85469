import { clamp } from '../../platform/numbers';
import { correctionLines, incompletePoseLine } from '../coach/correction_lines';
import type { PoseActionBundle } from '../course/pose_action_bundle';
import type { PoseLandmarkType } from '../pose_data';
import {
  bodyLandmarks,
  type BodyPartVisibility,
  type JointDifferences,
  mirrorPartner,
  type PoseFrame,
} from '../pose_types';
import { type ActionProfile, actionProfileOf } from './action_profile';
import { armRaise, type BodyPose, bodyPoseOf, mirroredPoseOf } from './body_pose';
import { oncePer } from './once_per';

/** Scores are 0..1. */
interface FrameComparison {
  angularSimilarity: number;
  isMirrored: boolean;
  jointAnglesDifference: JointDifferences;
  positionalSimilarity: number;
  score: number;
  suggestions: string[];
  visibleParts: ReadonlySet<BodyPartVisibility>;
}

/** How much each landmark counts in the movements of a bundle. */
const landmarkScalesOf = oncePer(({ groups }: PoseActionBundle) => {
  const choosy = groups.filter((group) => group.keyLandmarks.size > 0);
  const scaleOf = (type: PoseLandmarkType) => {
    const keyed = choosy.filter((group) => group.keyLandmarks.has(type));
    return keyed.length > 0
      ? Math.max(1, ...keyed.map((group) => group.keyLandmarkWeight))
      : Math.min(1, ...choosy.map((group) => group.otherLandmarkWeight));
  };
  return new Map(bodyLandmarks.map((type) => [type, scaleOf(type)]));
});

/** Compares a person's pose with the reference, both as it stands and as in a mirror, and takes what fits better. */
export function compareFrames(target: PoseFrame, user: PoseFrame, bundle: PoseActionBundle): FrameComparison {
  const reference = bodyPoseOf(target);
  const body = bodyPoseOf(user);
  if (!reference || !body) {
    return {
      angularSimilarity: 0,
      isMirrored: false,
      jointAnglesDifference: {},
      positionalSimilarity: 0,
      score: 0,
      suggestions: body ? [] : [incompletePoseLine], // Nobody can help a coach who is half hidden in the video.
      visibleParts: new Set(),
    };
  }

  const profile = actionProfileOf(reference);
  const scales = landmarkScalesOf(bundle);
  const weights = profile.landmarks.map(({ type, weight }) => weight * scales.get(type)!);
  const compareWith = (pose: BodyPose) => {
    const positional = positionalSimilarity(reference, pose, profile, weights);
    const angular = angularSimilarity(reference, pose, profile);
    return { pose, positional, angular, mix: 0.38 * positional + 0.62 * angular };
  };
  const direct = compareWith(body);
  const mirrored = compareWith(mirroredPoseOf(body));
  const isMirrored = mirrored.mix >= direct.mix;
  const best = isMirrored ? mirrored : direct;

  const deficits = armDeficits(reference, best.pose);
  const elevation = elevationFactor(deficits);
  const score = best.mix * elevation;
  const jointAnglesDifference = angleDifferences(reference, best.pose, isMirrored);
  return {
    angularSimilarity: best.angular,
    isMirrored,
    jointAnglesDifference,
    positionalSimilarity: best.positional * elevation,
    score,
    suggestions: reference.angles.size
      ? correctionLines({
          score,
          bundle,
          profile,
          armToRaise: armToRaise(deficits, isMirrored),
          differences: jointAnglesDifference,
          referenceParts: reference.visibleParts,
        })
      : [],
    visibleParts: reference.visibleParts,
  };
}

function positionalSimilarity(reference: BodyPose, user: BodyPose, profile: ActionProfile, weights: number[]): number {
  let matched = 0;
  let total = 0;
  let missing = 0;
  profile.landmarks.forEach(({ type, mayBeMissing }, index) => {
    const weight = weights[index]!;
    const wanted = reference.points.get(type);
    const found = user.points.get(type);
    if (!wanted || !found) {
      total += weight * 0.25;
      if (!mayBeMissing) missing++;
      return;
    }
    const depth = (wanted.z - found.z) * profile.depthScale;
    const squaredDistance = (wanted.x - found.x) ** 2 + (wanted.y - found.y) ** 2 + depth ** 2;
    const certainty = weight * Math.min(wanted.visibility, found.visibility);
    total += certainty;
    matched += certainty * Math.exp(-squaredDistance / (2 * profile.positionSigma ** 2));
  });
  return clamp((matched / total) * (1 - (missing / weights.length) * profile.missingPenalty));
}

function angularSimilarity(reference: BodyPose, user: BodyPose, profile: ActionProfile): number {
  let matched = 0;
  let total = 0;
  for (const [key, wanted] of reference.angles) {
    const found = user.angles.get(key);
    if (found === undefined) continue;
    const { weight, midpoint, slope } = profile.joints[key];
    matched += weight / (1 + Math.exp((Math.abs(found - wanted) - midpoint) / slope));
    total += weight;
  }
  return total > 0 ? matched / total : 0;
}

/** Named after the person's own side, also if they were compared as in a mirror. */
function angleDifferences(reference: BodyPose, user: BodyPose, isMirrored: boolean): JointDifferences {
  const differences: Record<string, number> = {};
  for (const [key, wanted] of reference.angles) {
    const found = user.angles.get(key);
    if (found !== undefined) differences[isMirrored ? mirrorPartner(key) : key] = found - wanted;
  }
  return differences;
}

/** For each arm of the reference: how far it is raised, and how much lower the person's is, in body units. */
function armDeficits(reference: BodyPose, user: BodyPose) {
  return (['left', 'right'] as const).flatMap((side) => {
    const wanted = armRaise(reference, side);
    const found = armRaise(user, side);
    return wanted === undefined || found === undefined ? [] : { side, wanted, deficit: wanted - found };
  });
}

/** What remains of the score if a person leaves down the arms that the reference raises. */
function elevationFactor(arms: ReturnType<typeof armDeficits>): number {
  const factor = arms
    .filter((arm) => arm.wanted >= 0.12)
    .reduce((product, { deficit }) => product * (1 - clamp((deficit - 0.14) / 0.55) * 0.62), 1);
  return Math.max(0.32, factor);
}

/** The person's own arm. */
function armToRaise(arms: ReturnType<typeof armDeficits>, isMirrored: boolean): 'left' | 'right' | undefined {
  const [worst] = arms.filter((arm) => arm.wanted >= 0.14).toSorted((a, b) => b.deficit - a.deficit);
  if (!worst || worst.deficit < 0.18) return undefined;
  if (!isMirrored) return worst.side;
  return worst.side === 'left' ? 'right' : 'left';
}
