import type { PoseActionBundle } from '../course/pose_action_bundle';
import type { PoseData } from '../pose_data';
import { nothingCompared } from '../pose_types';
import { ActivityGate } from './activity_gate';
import type { PlayerSlotSnapshot } from './pose_assigner';
import { withNewest } from './pose_sequence';

const keptMs = 3000;
/** Until then a player is still there: whoever bends down is often missed for a moment. */
export const unseenMs = 2000;

/** Tells of each player of a match whether they move along with the coach. */
export class PlayersActivity {
  #players: { readonly gate: ActivityGate; poses: readonly PoseData[]; isInSight: boolean }[] = [];

  /** What is left of each player's score, from 0 to 1, by their slots. */
  get shares(): readonly number[] {
    return this.#players.map(({ gate }) => gate.share);
  }

  get isEverybodyStill() {
    return this.#isEverybody((gate) => gate.isStill);
  }

  /** They stand there while the coach may be explaining something. */
  get isEverybodyListening() {
    return this.#isEverybody((gate) => gate.isListening);
  }

  get isSomebodyMovingAlong() {
    return this.#players.some(({ gate, isInSight }) => isInSight && gate.isMovingAlong);
  }

  /** The last seconds of the player whose latest pose this is. */
  recentOf(pose: PoseData): readonly PoseData[] {
    return this.#players.find(({ poses }) => poses.at(-1) === pose)?.poses ?? [];
  }

  /** Takes each picture. */
  see(slots: readonly PlayerSlotSnapshot[]) {
    this.#players = slots.map(({ pose }, slot) => {
      const { gate, poses } = this.#players[slot] ?? { gate: new ActivityGate(), poses: [] };
      const seen = pose ? withNewest(poses, pose, keptMs) : poses;
      return { gate, poses: seen, isInSight: pose !== undefined };
    });
  }

  compare(coach: { now: number; videoTimeMs: number; referencePoses: readonly PoseData[]; bundle: PoseActionBundle }) {
    for (const { gate, poses, isInSight } of this.#players) {
      if (isInSight) gate.apply(nothingCompared, { ...coach, userPoses: poses });
    }
  }

  /** There is nothing to move along with. */
  forgive() {
    for (const { gate } of this.#players) gate.forgive();
  }

  #isEverybody(doing: (gate: ActivityGate) => boolean) {
    const seenAt = ({ poses }: { poses: readonly PoseData[] }) => poses.at(-1)?.timestamp ?? -Infinity;
    const latest = Math.max(...this.#players.map(seenAt));
    const around = this.#players.filter((player) => seenAt(player) > latest - unseenMs);
    return this.#players.some(({ isInSight }) => isInSight) && around.every(({ gate }) => doing(gate));
  }
}
