import { translate } from '../l10n/translate';
import { mean } from '../platform/numbers';
import type { LocalCoachingCopy } from '../pose/coach/local_coaching_copy';
import { FollowAlongScore } from '../pose/compare/follow_along_score';
import { weakestJoint } from '../pose/record/joint_sums';
import type { JointSum, TrainingComparisonSample } from '../pose/record/training_analysis';

type Samples = readonly TrainingComparisonSample[];

/** Whether the person stood still for most of the time. */
export function isLowActivity(samples: Samples): boolean {
  const active = samples.filter((sample) => !sample.userStill);
  return samples.length >= 3 && active.length / samples.length < 0.3;
}

/** The one thing to work on after a segment, if any. The samples must still have their joint differences. */
export function localSegmentAdvice(
  copy: LocalCoachingCopy,
  segment: { samples: Samples; jointSums: readonly JointSum[]; lowActivity: boolean; lastSegmentLowActivity: boolean },
): string {
  const { samples, jointSums, lowActivity, lastSegmentLowActivity } = segment;
  const { score, rhythm, angle, position } = averages(samples);

  if (lowActivity && !lastSegmentLowActivity) return copy.lowActivity();
  if (lowActivity) return score >= 0.45 ? copy.slowDown() : copy.alignCamera();
  // They lost score by standing there, which says nothing about how they move.
  if (samples.some(({ userStill }) => userStill)) return '';
  if (score >= 0.82) return copy.matchGreat();
  if (rhythm < 0.52 && samples.some((sample) => sample.usesRhythmSimilarity)) return copy.rhythmOff();

  const weakest = weakestJoint(jointSums);
  const jointTip = weakest && copy.segmentJointFocus(weakest.joint, weakest.average);
  if (jointTip) return jointTip;

  if (angle < 0.58) {
    return copy.segmentAmplitudeFocus(samples.map((sample) => sample.jointAnglesDifference)) ?? copy.amplitudeLow();
  }
  if (position < 0.7) return copy.alignCamera();
  return score >= 0.65 ? copy.almostThere() : copy.slowDown();
}

/** The whole session in one line, in the current language. */
export function localReportSummary(samples: Samples): string {
  const { score, rhythm, angle } = averages(samples);
  if (isLowActivity(samples)) return translate('coachingInsufficientSamples');
  if (score >= 0.8) return translate('coachingReportGreat');
  if (rhythm < 0.58) return translate('coachingReportRhythm');
  return translate(angle < 0.7 ? 'coachingReportAngle' : 'coachingReportSlow');
}

function averages(samples: Samples) {
  return {
    score: FollowAlongScore.aggregateSegment(samples.map((sample) => sample.similarityScore)),
    rhythm: mean(samples.map((sample) => sample.rhythmSimilarity)),
    angle: mean(samples.map((sample) => sample.angularSimilarity)),
    position: mean(samples.map((sample) => sample.positionalSimilarity)),
  };
}
