import type { PoseActionBundle } from '../course/pose_action_bundle';
import type { PoseData } from '../pose_data';
import { nothingCompared } from '../pose_types';
import { ActivityGate } from './activity_gate';
import type { PlayerSlotSnapshot } from './pose_assigner';
import { withNewest } from './pose_sequence';

const keptMs = 3000;

/** Tells of each player of a match whether they move along with the coach. */
export class PlayersActivity {
  #players: { readonly gate: ActivityGate; poses: readonly PoseData[]; isInSight: boolean }[] = [];

  /** What is left of each player's score, from 0 to 1, by their slots. */
  get shares(): readonly number[] {
    return this.#players.map(({ gate }) => gate.share);
  }

  get isEverybodyStill() {
    const inSight = this.#players.filter(({ isInSight }) => isInSight);
    return inSight.length > 0 && inSight.every(({ gate }) => gate.isStill);
  }

  get isSomebodyMovingAlong() {
    return this.#players.some(({ gate, isInSight }) => isInSight && gate.isMovingAlong);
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
}
