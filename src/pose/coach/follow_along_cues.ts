import { type JointDifferences, limbJoints } from '../pose_types';
import { JointAngleCoaching } from './joint_angle_coaching';

/** The joints that are corrected and whose dots pulse. */
const trackedJoints: readonly string[] = limbJoints.map((joint) => joint.vertex);

// All times here are milliseconds of the caller's clock.

/** A short pulse of the dots on the person's joints, with a pause before the next. */
export class TrainingDotCue {
  visible = false;
  #hideAt = 0;
  #cooldownUntil = -Infinity;

  static hasEnoughJoints(differences: JointDifferences) {
    return trackedJoints.filter((joint) => joint in differences).length >= 4;
  }

  tick(now: number, trigger: boolean) {
    if (this.visible) {
      if (now < this.#hideAt) return;
      this.visible = false;
      this.#cooldownUntil = this.#hideAt + 1200; // From the planned end, so that late ticks don't slow the pulse down.
    } else if (trigger && now >= this.#cooldownUntil) {
      this.visible = true;
      this.#hideAt = now + 400;
    }
  }

  reset() {
    this.visible = false;
    this.#cooldownUntil = -Infinity;
  }
}

/** Counts how long the person keeps doing well, and flashes the count at each step. */
export class FollowAlongComboCue {
  streak = 0;
  flashLabel: string | undefined;
  /** The streak stands at 3, at 5, or at 8 and more. */
  milestone = false;
  #lastStepAt = -Infinity;
  #flashUntil = 0;

  tick(now: number, score: number) {
    if (score < 0.8) return this.reset();

    if (now - this.#lastStepAt >= 1200) {
      this.#lastStepAt = now;
      this.streak++;
      if (this.streak >= 2) {
        this.flashLabel = `×${this.streak}`;
        this.milestone = this.streak === 3 || this.streak === 5 || this.streak >= 8;
        this.#flashUntil = now + 800;
      }
    }
    if (now >= this.#flashUntil) this.flashLabel = undefined;
  }

  reset() {
    this.streak = 0;
    this.flashLabel = undefined;
    this.milestone = false;
    this.#lastStepAt = -Infinity;
  }
}

/**
 * Decides when the screen swaps to correcting the worst joint: after 1 s of being off, for 5 s at most, until 2 s after
 * the person is back on track. Then it leaves them alone for 10 s.
 */
export class CorrectionSwapCue {
  active = false;
  #pendingSince: number | undefined;
  #activeSince = 0;
  #cooldownUntil = -Infinity;

  /** The joint that is furthest off, with its difference in degrees. */
  static worstJoint(differences: JointDifferences): { joint: string; difference: number } | undefined {
    const worst = JointAngleCoaching.worstFirst(differences).find(([joint]) => trackedJoints.includes(joint));
    if (!worst || !JointAngleCoaching.isSignificant(worst[1])) return undefined;
    return { joint: worst[0], difference: worst[1] };
  }

  /** Returns whether `active` changed. */
  tick(isWanted: boolean, now: number): boolean {
    if (this.active && now - this.#activeSince >= 5000) return this.#leave(now);

    const isResting = !this.active && now < this.#cooldownUntil;
    if (isResting || this.active === isWanted) {
      this.#pendingSince = undefined;
      return false;
    }
    this.#pendingSince ??= now;
    if (now - this.#pendingSince < (this.active ? 2000 : 1000)) return false;
    return this.active ? this.#leave(now) : this.#enter(now);
  }

  /** The person has seen enough of it. */
  dismiss(now: number) {
    if (this.active) this.#leave(now);
  }

  reset() {
    this.active = false;
    this.#pendingSince = undefined;
    this.#cooldownUntil = -Infinity;
  }

  #enter(now: number) {
    this.active = true;
    this.#pendingSince = undefined;
    this.#activeSince = now;
    return true;
  }

  #leave(now: number) {
    this.reset();
    this.#cooldownUntil = now + 10_000;
    return true;
  }
}
