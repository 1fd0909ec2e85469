import { translate } from '../../l10n/translate';
import type { PoseActionBundle } from '../course/pose_action_bundle';
import type { PoseData } from '../pose_data';
import type { PoseComparisonResult } from '../pose_types';
import { HeldPosition, isHeld } from './held_position';
import { movesAlike } from './moves_alike';
import { posesBetween } from './pose_sequence';
import { averagePoseMotion, rangeOfMotion } from './range_of_motion';
import { SelfAmplitudeTracker } from './self_amplitude_tracker';

/** After so many comparisons without the movement that is due, nothing is left of the score. */
const stillLimit = 8;
/** Not told before: whoever goes into a held position in step with the coach is done a second before the coach is. */
const toldFrom = 5;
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
  readonly #position = new HeldPosition();

  get isStill() {
    return this.stillStreak >= stillLimit;
  }

  /** What is left of the score, from 0 to 1. */
  get share() {
    return Math.max(0, 1 - this.stillStreak / stillLimit);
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
    if (demo.length < 2 || userPoses.length < 3) return this.isStill ? this.#withoutMotion(result) : result;

    this.targetMotion = averagePoseMotion(demo);
    const demoRange = (this.demoRange = rangeOfMotion(demo));
    const recent = userPoses.filter(({ timestamp }) => timestamp >= now - 2000);
    const latest = recent.length < 3 ? userPoses : recent;
    const userRange = (this.userRange = rangeOfMotion(latest));

    this.#position.follow(referencePoses.at(-1)!);
    const isHolding = isHeld(demo); // People have to be in that position, not to move.
    const isPoseOnly = bundle.resolvedActivityPolicy === 'poseOnly';
    const comesAlong = isHolding ? this.#position.isTakenBy(userPoses.at(-1)!) : isPoseOnly || movesAlike(demo, latest);
    if (!comesAlong) {
      this.stillStreak++;
      this.selfAmplitude.hold();
      return this.#withoutMotion(result);
    }
    if (isHolding || isPoseOnly || result.bestFrameSimilarity >= goodPose) {
      this.forgive();
      return result;
    }
    this.stillStreak = 0;
    this.selfAmplitude.add(now, userRange / demoRange);
    return result;
  }

  #withoutMotion(result: PoseComparisonResult): PoseComparisonResult {
    const { share } = this;
    return {
      ...result,
      similarityScore: result.similarityScore * share,
      positionalSimilarity: result.positionalSimilarity * share,
      angularSimilarity: result.angularSimilarity * share,
      rhythmSimilarity: result.rhythmSimilarity * share,
      usesRhythmSimilarity: false,
      ...(this.stillStreak >= toldFrom && {
        suggestions: [translate('coachingNoValidMotion')],
        urgentRealtimeHint: true,
      }),
    };
  }
}
