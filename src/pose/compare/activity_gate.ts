import { translate } from '../../l10n/translate';
import { clamp } from '../../platform/numbers';
import type { PoseActionBundle } from '../course/pose_action_bundle';
import type { PoseData } from '../pose_data';
import type { PoseComparisonResult } from '../pose_types';
import { HeldPosition, isHeld } from './held_position';
import { movesAlike } from './moves_alike';
import { posesBetween } from './pose_sequence';
import { averagePoseMotion, bodyBox, leastRange, rangeOfMotion } from './range_of_motion';
import { SelfAmplitudeTracker } from './self_amplitude_tracker';

/** After so many comparisons without the movement that is due, nothing is left of the score. */
const stillLimit = 8;
const goodPose = 0.72;
/** Whoever moves less than this part of the coach's range, or less than this in sizes of the body, stands there. */
const leastShare = 0.3;
const leastMotion = 0.15;
/** Arms that move less, in sizes of the body, may only go with what the coach explains. */
const mostGesture = 0.35;
/** What is left to people who move, but otherwise than the coach. They may do an easier form of the exercise. */
const shareOfOthers = 0.3;

/**
 * Takes the score away from people who don't move along. Poses alone can't tell: every exercise passes through standing,
 * so that someone who just stands there fits again and again.
 */
export class ActivityGate {
  /** Comparisons in a row without the movement that was due. */
  stillStreak = 0;
  /** How far the coach moves in half a second, as a part of the picture's diagonal. */
  targetMotion = 0;
  /**
   * How far the person moves in half a second, as if the camera saw them as large as the lesson shows the coach. Steps from
   * pose to pose won't do: somebody who jumps once in half a second would seem to stand there.
   */
  userMotion = 0;
  /** How far the joints of coach and person travelled lately, in sizes of their bodies. */
  demoRange = 0;
  userRange = 0;
  /** Stood still before a wait, and may do so after it, too: standing there would score again after each wait. */
  isYetToBegin = false;
  readonly selfAmplitude = new SelfAmplitudeTracker();
  /** Only the coach's arms move, and not far: it may be a small exercise, or an explanation. */
  #isPerhapsExplained = false;
  /** Whether along with the coach or not. */
  #isMoving = true;
  /** Grows while the person moves and falls while they don't, so that neither a gesture nor a breath changes anything. */
  #motion = stillLimit;
  readonly #position = new HeldPosition();

  get isStill() {
    return this.stillStreak >= stillLimit && !this.#isMoving;
  }

  /** Does something else for a while now, or nothing. */
  get isAstray() {
    return this.stillStreak >= stillLimit;
  }

  /** Hardly moved in the last seconds. */
  get isIdle() {
    return this.userRange < leastMotion;
  }

  /** Not whoever stands there with a coach who does so, too. */
  get isMovingAlong() {
    return this.stillStreak === 0 && this.userRange >= leastRange;
  }

  /** Stands there while the coach may be explaining something. */
  get isListening() {
    return this.#isPerhapsExplained && (this.isStill || this.isIdle);
  }

  /** What is left of the score, from 0 to 1. */
  get share() {
    if (this.isYetToBegin) return 0;
    return Math.max(this.#isMoving ? shareOfOthers : 0, 1 - this.stillStreak / stillLimit);
  }

  /** There is nothing to move along with, so that nobody is still. */
  forgive() {
    this.isYetToBegin ||= this.isStill;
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
    const shown = posesBetween(referencePoses, 0, videoTimeMs - 700); // Nobody can have followed what came later.
    const due = posesBetween(shown, videoTimeMs - 3700, Infinity);
    const isSeenRarely = due.length < 2; // By slow phones: what the coach did may long be over.
    const demo = isSeenRarely ? shown.slice(-2) : due;
    if (demo.length < 2 || userPoses.length < 3) {
      return this.isYetToBegin || this.stillStreak >= stillLimit ? this.#reduced(result) : result;
    }

    this.targetMotion = averagePoseMotion(demo);
    const demoRange = (this.demoRange = rangeOfMotion(demo));
    this.userMotion = demoRange > 0 ? (this.targetMotion * rangeOfMotion(userPoses)) / demoRange : 0;
    const recent = userPoses.filter(({ timestamp }) => timestamp >= now - 2000);
    const latest = recent.length < 3 ? userPoses : recent;
    const userRange = (this.userRange = rangeOfMotion(latest));

    this.#position.follow(referencePoses.at(-1)!);
    const isHolding = isHeld(demo); // People have to be in that position, not to move.
    // Between two gestures, the coach goes on talking.
    if (!isHolding) this.#isPerhapsExplained = demoRange < mostGesture && rangeOfMotion(demo, bodyBox) < leastRange;
    const isPoseOnly = bundle.resolvedActivityPolicy === 'poseOnly';
    const comesAlong = isHolding ? this.#position.isTakenBy(userPoses.at(-1)!) : isPoseOnly || movesAlike(demo, latest);
    const isMoving = userRange >= Math.max(leastMotion, leastShare * demoRange);
    // Two looks at a coach who turns round resemble a position that is held.
    const isInDoubt = isHolding && demo.at(-1)!.videoTimeMs! - demo[0]!.videoTimeMs! < 1500;
    if ((comesAlong && !isInDoubt) || isMoving || this.isStill) this.isYetToBegin = false;
    if (this.isYetToBegin && comesAlong) return this.#reduced(result);
    if (!comesAlong) {
      this.#watchMotion(isMoving || isSeenRarely);
      this.stillStreak++;
      this.selfAmplitude.hold();
      return this.#reduced(result);
    }
    this.stillStreak = 0;
    if (isHolding || isPoseOnly || result.bestFrameSimilarity >= goodPose) this.selfAmplitude.hold();
    else this.selfAmplitude.add(now, userRange / demoRange);
    return result;
  }

  /** Begins anew with each streak: people may just have stood there with the coach, or rested. */
  #watchMotion(isMoving: boolean) {
    if (this.stillStreak === 0) {
      this.#isMoving = true;
      this.#motion = stillLimit;
    }
    this.#motion = clamp(this.#motion + (isMoving ? 1 : -1), 0, stillLimit);
    if (this.#motion === 0 || this.#motion === stillLimit) this.#isMoving = isMoving;
  }

  #reduced(result: PoseComparisonResult): PoseComparisonResult {
    const { share } = this;
    return {
      ...result,
      similarityScore: result.similarityScore * share,
      positionalSimilarity: result.positionalSimilarity * share,
      angularSimilarity: result.angularSimilarity * share,
      rhythmSimilarity: result.rhythmSimilarity * share,
      bestFrameSimilarity: result.bestFrameSimilarity * share,
      usesRhythmSimilarity: false,
      // Whoever stands there would be corrected for it after they have begun to move again.
      jointAnglesDifference: share > 0 ? result.jointAnglesDifference : {},
      ...(this.isStill && { suggestions: [translate('coachingNoValidMotion')], urgentRealtimeHint: true }),
    };
  }
}
