import { clamp } from '../../platform/numbers';
import { roundHalfAway } from '../../platform/rounding';
import type { LocalCoachingCopy } from '../coach/local_coaching_copy';
import type { PoseActionBundle } from '../course/pose_action_bundle';
import type { PoseData } from '../pose_data';
import type { PoseComparisonResult } from '../pose_types';
import { FollowAlongScore } from './follow_along_score';
import { evenlySampled, posesBetween } from './pose_sequence';
import type { UnifiedPoseComparison } from './unified_pose_comparison';

/** People follow a video about this late. */
export const userLagMs = 700;

const searchMs = 2000;

interface Match {
  videoTimeMs: number;
  result: PoseComparisonResult;
}

/** People run a little ahead of the video or behind it: finds the reference pose that fits best, and how far off it is. */
export class SlidingWindowPoseComparison {
  /** Where the matching poses lie, seen from where they are expected: above 0 if the person is ahead of the video. */
  #offsetMs = 0;
  /** Grows while the offset jumps about. */
  #driftCount = 0;
  /** Poor matches in a row. */
  #missCount = 0;
  #lastBest: { videoTimeMs: number; similarity: number } | undefined;

  constructor(
    private readonly comparison: Pick<UnifiedPoseComparison, 'compareSingleFrame'>,
    private readonly copy: LocalCoachingCopy,
  ) {}

  reset() {
    this.#offsetMs = 0;
    this.#driftCount = 0;
    this.#missCount = 0;
    this.#lastBest = undefined;
  }

  /** Returns `base` if there is nothing to search. */
  compare(moment: {
    bundle: PoseActionBundle;
    videoTimeMs: number;
    base: PoseComparisonResult;
    referencePoses: readonly PoseData[];
    userPose: PoseData;
  }): PoseComparisonResult {
    const expectedMs = moment.videoTimeMs - userLagMs;
    if (expectedMs <= 0) return moment.base;

    const matches = this.#candidates(moment.referencePoses, expectedMs).map((pose) => ({
      videoTimeMs: pose.videoTimeMs!,
      result: this.comparison.compareSingleFrame(pose, moment.userPose, moment.bundle),
    }));
    if (matches.length === 0) return moment.base;
    const best = this.#choose(matches);

    const similarity = best.result.similarityScore;
    this.#learnOffset(best.videoTimeMs - expectedMs, similarity);
    const timing = FollowAlongScore.gatedTimingFromOffset(this.#offsetMs, similarity);
    return {
      ...best.result,
      similarityScore: clamp(0.92 * similarity + 0.08 * timing),
      bestFrameSimilarity: similarity,
      rhythmSimilarity: timing,
      usesRhythmSimilarity: true,
      suggestions: this.#hints(best.result.suggestions, similarity, timing),
    };
  }

  #candidates(poses: readonly PoseData[], expectedMs: number): readonly PoseData[] {
    const [earliest, latest] = [expectedMs - searchMs, expectedMs + searchMs];
    const likely = posesBetween(
      poses,
      Math.max(earliest, roundHalfAway(expectedMs + this.#offsetMs - 500)),
      Math.min(latest, roundHalfAway(expectedMs + this.#offsetMs + 500)),
    );
    const isLost = likely.length < 3 && this.#missCount >= 2;
    return evenlySampled(isLost ? posesBetween(poses, earliest, latest) : likely, 8);
  }

  /** The best match, unless the one chosen last time is still there and hardly worse: then that one stays. */
  #choose(matches: Match[]): Match {
    const score = (match: Match) => match.result.similarityScore;
    let best = matches.reduce((leader, match) => (score(match) > score(leader) ? match : leader));
    const last = this.#lastBest;
    if (last && score(best) < last.similarity + 0.05) {
      best = matches.find((match) => match.videoTimeMs === last.videoTimeMs) ?? best;
    }
    this.#lastBest = { videoTimeMs: best.videoTimeMs, similarity: score(best) };
    return best;
  }

  #learnOffset(offsetMs: number, similarity: number) {
    if (similarity < 0.35) {
      this.#missCount++;
      return;
    }
    this.#missCount = 0;
    const before = this.#offsetMs;
    this.#offsetMs = 0.7 * before + 0.3 * offsetMs;
    const isJumping = Math.abs(this.#offsetMs - before) > 280 && Math.abs(this.#offsetMs) > 1200;
    this.#driftCount = isJumping ? this.#driftCount + 1 : Math.max(0, this.#driftCount - 1);
  }

  #hints(suggestions: readonly string[], similarity: number, timing: number): readonly string[] {
    if (FollowAlongScore.timingConfidence(similarity) > 0) {
      const drifting = this.#driftCount >= 3;
      return this.copy.rhythmHints({ drifting, suggestions, offsetMs: this.#offsetMs, similarity, timing });
    }
    return suggestions.length > 0 ? suggestions.slice(0, 3) : [this.copy.continueFollowRhythm()];
  }
}
