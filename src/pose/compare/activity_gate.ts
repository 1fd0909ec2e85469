import { translate } from '../../l10n/translate';
import type { PoseActionBundle } from '../course/pose_action_bundle';
import type { PoseData } from '../pose_data';
import { posesBetween } from './pose_sequence';
import type { PoseComparisonResult } from '../pose_types';
import { SelfAmplitudeTracker } from './self_amplitude_tracker';
import { movesAlike } from './moves_alike';
import { averagePoseMotion, rangeOfMotion } from './range_of_motion';

/** After so many comparisons without the movement that is due, nothing is left of the score. */
const stillLimit = 8;
/** With less movement the coach holds a position: there is nothing to move along with. */
const leastDemoRange = 0.1;
const goodPose = 0.72;

/**
 * Takes the score away from people who don't move along. Poses alone can't tell: every exercise passes through standing,
 * so that someone who just stands there fits again and again.
 */
export class ActivityGate {
  /** Comparisons in a row without the movement that was due. */
  stillStreak = 0;
  /** How far the coach moves in half a second, as a part of the picture's diagonal. */
  targetMotion = 0;
  /** How far the joints of coach and person travelled lately, in sizes of their bodies. */
  demoRange = 0;
  userRange = 0;
  readonly selfAmplitude = new SelfAmplitudeTracker();
  #coach: readonly PoseData[] = [];

  get isStill() {
    return this.stillStreak >= stillLimit;
  }

  /** There is nothing to move along with, so that nobody is still. */
  forgive() {
    this.stillStreak = 0;
    this.selfAmplitude.hold();
  }

  apply(
    result: PoseComparisonResult,
    moment: {
      now: number;
      videoTimeMs: number;
      referencePoses: readonly PoseData[];
      userPoses: readonly PoseData[];
      bundle: PoseActionBundle;
    },
  ): PoseComparisonResult {
    const { now, videoTimeMs, referencePoses, userPoses, bundle } = moment;
    const due = posesBetween(referencePoses, videoTimeMs - 3700, videoTimeMs - 700);
    const demo = due.length < 2 ? referencePoses : due;
    if (demo.length < 2 || userPoses.length < 3) return this.isStill ? withoutMotion(result, 0) : result;

    this.targetMotion = averagePoseMotion(demo);
    const demoRange = (this.demoRange = rangeOfMotion(demo));
    const latest = userPoses.filter(({ timestamp }) => timestamp >= now - 2000);
    const userRange = (this.userRange = rangeOfMotion(latest.length < 3 ? userPoses : latest));

    const isMovementDue = bundle.resolvedActivityPolicy !== 'poseOnly' && demoRange >= leastDemoRange;
    if (isMovementDue && !movesAlike(this.#coachLately(referencePoses, videoTimeMs), userPoses)) {
      this.stillStreak++;
      this.selfAmplitude.hold();
      return withoutMotion(result, Math.max(0, 1 - this.stillStreak / stillLimit));
    }
    if (!isMovementDue || result.bestFrameSimilarity >= goodPose) {
      this.forgive();
      return result;
    }
    this.stillStreak = 0;
    this.selfAmplitude.add(now, userRange / demoRange);
    return result;
  }

  /** Longer than others remember the coach: slow people are still at the oldest. */
  #coachLately(latest: readonly PoseData[], videoTimeMs: number) {
    const older = posesBetween(this.#coach, videoTimeMs - 16_000, latest[0]!.videoTimeMs! - 1);
    return (this.#coach = [...older, ...posesBetween(latest, videoTimeMs - 16_000, videoTimeMs)]);
  }
}

const withoutMotion = (result: PoseComparisonResult, share: number): PoseComparisonResult => ({
  ...result,
  similarityScore: result.similarityScore * share,
  positionalSimilarity: result.positionalSimilarity * share,
  angularSimilarity: result.angularSimilarity * share,
  rhythmSimilarity: result.rhythmSimilarity * share,
  usesRhythmSimilarity: false,
  suggestions: [translate('coachingNoValidMotion')],
  urgentRealtimeHint: true,
});
