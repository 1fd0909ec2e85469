import { effect, signal, untracked, type ReadonlySignal } from '@preact/signals';
import type { DetectionEngine } from '../../detection/detection_engine';
import { isCompared } from '../../detection/detection_session';
import type { Clock } from '../../platform/clock';
import { FollowAlongComboCue, TrainingDotCue } from '../../pose/coach/follow_along_cues';
import type { JointDifferences } from '../../pose/pose_types';
import type { LessonVideo } from './lesson_video';
import type { Phase } from './phase';
import type { TwoPlayerMatch } from './two_player_match';

/** Shorter than the pulse of the dots. */
const tickMs = 100;
const mostPlayers = 4;
const nobody: JointDifferences = {};

/** What flashes over the picture while somebody follows: the dots on the joints and the count of good moments. */
export class FollowCues {
  readonly combo = signal({ count: 0, isMilestone: false });
  /** While the dots show: how far each joint was off when they appeared, for each player. */
  readonly pulse = signal<readonly JointDifferences[] | undefined>(undefined);

  #streak = new FollowAlongComboCue();
  #dots = newDots();
  readonly #endWatch: () => void;

  constructor(
    private readonly engine: Pick<DetectionEngine, 'display' | 'playerCount' | 'actionTimeline'>,
    private readonly video: LessonVideo,
    private readonly match: { scorer: Pick<TwoPlayerMatch['scorer'], 'jointAngleDiffs'> },
    phase: ReadonlySignal<Phase>,
    private readonly clock: Clock,
  ) {
    this.#endWatch = effect(() => {
      if (phase.value !== 'running') return undefined;
      const endTicks = clock.every(tickMs, this.#tick);
      return () => {
        endTicks();
        untracked(this.#clear);
      };
    });
  }

  onClose() {
    this.#endWatch();
  }

  readonly #tick = () => {
    const now = this.clock.now();
    const { display, playerCount } = this.engine;
    const result = display.comparisonResult.peek();
    const isFollowing = isCompared(this.video, this.engine); // In a rest, the last result would count again and again.
    if (playerCount === 1 && isFollowing) {
      this.#streak.tick(now, display.isUserStill.peek() ? 0 : (result?.similarityScore ?? 0));
      this.#showStreak();
    }
    const players = playerCount === 1 ? [result?.jointAnglesDifference ?? nobody] : this.match.scorer.jointAngleDiffs;
    this.#beat(isFollowing ? players : [], now);
  };

  #beat(players: readonly JointDifferences[], now: number) {
    const before = this.pulse.peek();
    const wereVisible = this.#dots.map((dot) => dot.visible);
    this.#dots.forEach((dot, slot) => dot.tick(now, TrainingDotCue.hasEnoughJoints(players[slot] ?? nobody)));
    if (this.#dots.every((dot, slot) => dot.visible === wereVisible[slot])) return;

    const shown = this.#dots.map(({ visible }, slot) => {
      if (!visible) return nobody;
      return (wereVisible[slot] ? before?.[slot] : players[slot]) ?? nobody;
    });
    this.pulse.value = this.#dots.some((dot) => dot.visible) ? shown : undefined;
  }

  #showStreak() {
    const { streak: count, milestone: isMilestone } = this.#streak;
    if (count !== this.combo.peek().count) this.combo.value = { count, isMilestone };
  }

  readonly #clear = () => {
    this.#streak = new FollowAlongComboCue();
    this.#dots = newDots();
    this.#showStreak();
    this.pulse.value = undefined;
  };
}

const newDots = () => Array.from({ length: mostPlayers }, () => new TrainingDotCue());
