import { signal } from '@preact/signals';
import { clamp, mean } from '../platform/numbers';
import { percent } from '../platform/rounding';
import { hasAssignableTorso, hasDrawableTorso } from '../pose/compare/body_checks';
import type { PlayerSlotSnapshot, PoseAssigner } from '../pose/compare/pose_assigner';
import { RollingScoreTracker } from '../pose/compare/rolling_score_tracker';
import type { UnifiedPoseComparison } from '../pose/compare/unified_pose_comparison';
import { findLandmark, type PoseData } from '../pose/pose_data';
import type { PoseComparisonResult } from '../pose/pose_types';
import {
  slotColor,
  type PkRoundHighlight,
  type PkRoundRecord,
  type PkSessionSummary,
  wasSeen,
} from '../pose/record/pk_session_summary';

const minWinningScore = 0.22;
const minLead = 0.04;

/** One row of the score bar. */
export interface MultiPlayerScoreEntry {
  readonly label: string;
  readonly color: string;
  /** The rolling score, 0..1. */
  readonly score: number;
  readonly inFrame: boolean;
}

class Player {
  readonly tracker = new RollingScoreTracker();
  rollingScore = 0;
  /** Of the whole match, as its result. */
  averageScore = 0;
  scoreCount = 0;
  instantScore = 0;
  /** In this round */
  wasScored = false;
  /** In which they were scored */
  rounds = 0;
  isInFrame = false;
  jointAngleDiffs: PoseComparisonResult['jointAnglesDifference'] = {};
  roundWins = 0;
  /** Where they were seen last, across the picture. */
  place: number | undefined;
}

/**
 * Scores up to four people in one picture against the same reference pose. A round lasts until the video shows the next
 * reference pose; the best of the players wins it, if clearly. If one of them wasn't scored in it, it is nobody's: the
 * detector may look past a child who stands there beside an adult.
 */
export class MultiPlayerPreviewScorer {
  readonly entries = signal<readonly MultiPlayerScoreEntry[]>([]);
  #players: Player[] = [];
  #rounds: PkRoundRecord[] = [];
  /** In which anybody was scored, whoever won them. */
  #scoredRounds = 0;
  /** Never starts again: a highlight is told from the one before by it. */
  #lastRoundId = 0;
  #lastReferenceTimeMs: number | undefined;
  #pendingHighlight: PkRoundHighlight | undefined;

  constructor(
    private readonly assigner: PoseAssigner,
    private readonly comparison: Pick<UnifiedPoseComparison, 'compareSingleFrame'>,
    private readonly labelFor: (slot: number) => string,
  ) {}

  /** By how many degrees each player's joints are off, in the order of the slots. */
  get jointAngleDiffs() {
    return this.#players.map((player) => player.jointAngleDiffs);
  }

  /** From one to four. Another number of players drops all scores. */
  configureSlots(count: number) {
    const slotCount = clamp(count, 1, 4);
    if (slotCount === this.#players.length) return;
    this.assigner.configureSlots(slotCount);
    this.#begin(slotCount);
  }

  /** Before the training, with all poses of a picture. */
  update(seen: {
    candidates: readonly PoseData[];
    playerCount: number;
    /** The picture is shown mirrored. */
    mirrored: boolean;
    now: number;
    reference: PoseData | undefined;
  }) {
    this.configureSlots(seen.playerCount);
    const snapshots = this.assigner.assign(seen.candidates, seen.candidates[0]?.imageSize, seen.mirrored);
    this.updateFromSnapshots({ ...seen, snapshots });
  }

  /** During the training, with each player's pose. */
  updateFromSnapshots(seen: {
    snapshots: readonly PlayerSlotSnapshot[];
    playerCount: number;
    now: number;
    reference: PoseData | undefined;
    /** What is left of each player's score. Whoever has none isn't scored now. */
    shares?: readonly number[] | undefined;
  }) {
    const { snapshots, reference, now, shares } = seen;
    this.configureSlots(seen.playerCount);
    this.#makeRoom(snapshots);
    this.#advanceRound(reference?.videoTimeMs);
    this.#players.forEach((player, slot) => {
      this.#score(player, { pose: snapshots[slot]?.pose, reference, now, share: shares ? shares[slot] : 1 });
    });
    this.#showEntries();
  }

  /** For people who have come to stand the other way round on the screen, but are still the same: points go along. */
  exchangePlayers() {
    this.#players.reverse();
    this.#rounds = this.#rounds.map((round) => {
      const winnerSlot = this.#players.length - 1 - round.winnerSlot;
      return { ...round, winnerSlot, winnerLabel: this.labelFor(winnerSlot) };
    });
    this.#showEntries();
  }

  /** The round decided last, once. */
  consumeRoundHighlight() {
    const highlight = this.#pendingHighlight;
    this.#pendingHighlight = undefined;
    return highlight;
  }

  buildSessionSummary(playerCount: number): PkSessionSummary {
    const players = this.entries.value.map((entry, slot) => {
      const { averageScore, roundWins, rounds } = this.#players[slot]!;
      return {
        ...entry,
        slot,
        score: averageScore,
        roundWins,
        ...(rounds < this.#scoredRounds / 2 && { wasAway: true }),
      };
    });
    const counted = players.filter(wasSeen);
    return {
      players,
      totalRounds: this.#rounds.length,
      overallScorePercent: counted.length ? percent(mean(counted.map(({ score }) => score))) : 0,
      rounds: [...this.#rounds],
      playerCount,
    };
  }

  resetScores() {
    this.#begin(this.#players.length);
  }

  reset() {
    this.assigner.reset();
    this.resetScores();
  }

  #begin(slotCount: number) {
    this.#players = Array.from({ length: slotCount }, () => new Player());
    this.#rounds = [];
    this.#scoredRounds = 0;
    this.#lastReferenceTimeMs = undefined;
    this.#pendingHighlight = undefined;
    this.#showEntries();
  }

  #showEntries() {
    this.entries.value = this.#players.map((player, slot) => ({
      label: this.labelFor(slot),
      color: slotColor(slot),
      score: player.rollingScore,
      inFrame: player.isInFrame,
    }));
  }

  /** Whoever was there alone is the second player once somebody comes to their left, and keeps what they have won. */
  #makeRoom(snapshots: readonly PlayerSlotSnapshot[]) {
    const places = snapshots.map(({ pose }) => pose && findLandmark(pose.landmarks, 'leftHip')?.x);
    const [left, right] = places;
    const [first, second, third] = this.#players;
    const isSecondNew = first?.place !== undefined && second && second.place === undefined && !third;
    if (isSecondNew && Math.abs(right! - first.place!) < Math.abs(left! - first.place!)) {
      this.exchangePlayers();
    }
    this.#players.forEach((player, slot) => (player.place = places[slot] ?? player.place));
  }

  #score(
    player: Player,
    seen: { pose: PoseData | undefined; reference: PoseData | undefined; now: number; share: number | undefined },
  ) {
    const { pose, reference, now, share } = seen;
    const isClear = Boolean(pose && hasAssignableTorso(pose.landmarks));
    player.isInFrame = isClear && hasDrawableTorso(pose!.landmarks);
    player.jointAngleDiffs = {};
    if (!isClear || !reference || share === undefined) return;

    const result = this.comparison.compareSingleFrame(reference, pose!);
    player.jointAngleDiffs = result.jointAnglesDifference;
    player.wasScored = true;
    player.instantScore = clamp(result.similarityScore) * share;
    player.rollingScore = player.tracker.add(now, player.instantScore);
    player.averageScore += (player.rollingScore - player.averageScore) / ++player.scoreCount;
  }

  /** With the scores that the last updates left: they were made against the reference pose that now goes. */
  #advanceRound(referenceTimeMs: number | undefined) {
    if (referenceTimeMs === undefined) return;
    const endedMs = this.#lastReferenceTimeMs;
    this.#lastReferenceTimeMs = referenceTimeMs;
    if (endedMs === undefined || endedMs === referenceTimeMs) return;
    this.#pendingHighlight = this.#decideRound(endedMs);
    if (this.#players.some(({ wasScored }) => wasScored)) this.#scoredRounds++;
    for (const player of this.#players) {
      if (player.wasScored) player.rounds++;
      player.wasScored = false;
    }
  }

  #decideRound(targetTimeMs: number): PkRoundHighlight | undefined {
    if (!this.#players.every(({ wasScored }) => wasScored)) return undefined;
    const [best, runnerUp] = this.#players
      .filter(({ instantScore }) => instantScore >= minWinningScore)
      .toSorted((a, b) => b.instantScore - a.instantScore);
    if (!best) return undefined;
    const margin = best.instantScore - (runnerUp?.instantScore ?? 0);
    if (runnerUp && margin < minLead) return undefined;

    const winnerSlot = this.#players.indexOf(best);
    const winner = {
      roundId: ++this.#lastRoundId,
      winnerSlot,
      winnerLabel: this.labelFor(winnerSlot),
      winnerScore: best.instantScore,
    };
    best.roundWins++;
    this.#rounds.push({ ...winner, margin, targetTimeMs });
    return { ...winner, color: slotColor(winnerSlot) };
  }
}
