import { clamp } from '../../platform/numbers';
import { findLandmark, type PoseData } from '../pose_data';
import { middle, type Place } from '../pose_types';
import { TwoPlayers } from './two_players';

/** Who stands at a player's place in the last frame. The place in the list is the player's number. */
export interface PlayerSlotSnapshot {
  readonly pose: PoseData | undefined;
}

interface Candidate {
  pose: PoseData;
  center: Place;
  /** Where the person is seen on the screen: a front camera's picture is shown mirrored. */
  screenX: number;
}

interface Slot {
  /** Where the player's hips were last. A slot without an anchor is free. */
  anchor?: Place | undefined;
  missedFrames: number;
}

/** The detector lists people in any order: this keeps each of them at the same player's place from frame to frame. */
export class PoseAssigner {
  lastSnapshots: readonly PlayerSlotSnapshot[] = [];
  #slots: Slot[] = [];
  #isSeeded = false;
  #two = new TwoPlayers();

  constructor(private readonly acceptPose: (landmarks: PoseData['landmarks']) => boolean) {}

  /** From one to four players. Keeps everybody in place if their number stays the same. */
  configureSlots(count: number) {
    const slotCount = clamp(count, 1, 4);
    if (slotCount !== this.#slots.length) this.#vacate(slotCount);
  }

  reset() {
    this.#vacate(this.#slots.length);
  }

  #vacate(slotCount: number) {
    this.#slots = Array.from({ length: slotCount }, () => ({ missedFrames: 0 }));
    this.#isSeeded = false;
    this.#two = new TwoPlayers();
    this.lastSnapshots = this.#slots.map(() => ({ pose: undefined }));
  }

  /** `mirrored` says that the frame is shown mirrored. */
  assign(
    poses: readonly PoseData[],
    frameSize: PoseData['imageSize'] | undefined,
    mirrored: boolean,
  ): readonly PlayerSlotSnapshot[] {
    const sizes = [frameSize, ...poses.map((pose) => pose.imageSize)];
    const frame = sizes.find((size) => size && size.width > 0 && size.height > 0) ?? { width: 640, height: 480 };
    const candidates = poses
      .filter((pose) => this.acceptPose(pose.landmarks))
      .map((pose): Candidate => {
        const center = hipCenter(pose) ?? { x: frame.width / 2, y: frame.height / 2 };
        return { pose, center, screenX: mirrored ? frame.width - center.x : center.x };
      });
    const players =
      this.#slots.length === 2
        ? this.#bySide(candidates, frame.width)
        : this.#follow(candidates, 0.26 * Math.max(frame.width, frame.height));
    this.lastSnapshots = players.map((player) => ({ pose: player?.pose }));
    return this.lastSnapshots;
  }

  /** Whoever stands further left is the first player, unless they are just walking past the other. */
  #bySide(candidates: Candidate[], width: number): (Candidate | undefined)[] {
    const [left, ...others] = leftToRight(candidates);
    const right = others.at(-1);
    const areExchanged = this.#two.see([left?.screenX, right?.screenX], width);
    if (areExchanged === undefined) return [undefined, undefined];
    return areExchanged ? [right, left] : [left, right];
  }

  /** Everybody is looked for within `radius` of where they were; free places go to new people from left to right. */
  #follow(candidates: Candidate[], radius: number): (Candidate | undefined)[] {
    if (!this.#isSeeded && candidates.length > 0) {
      leftToRight(candidates).forEach(({ center }, index) => {
        if (this.#slots[index]) this.#slots[index].anchor = center;
      });
      this.#isSeeded = true;
    }

    const unclaimed = new Set(candidates);
    const players = new Map<Slot, Candidate>();
    const claim = (slot: Slot, candidate: Candidate) => {
      players.set(slot, candidate);
      unclaimed.delete(candidate);
    };
    const [taken, free] = [this.#slots.filter((slot) => slot.anchor), this.#slots.filter((slot) => !slot.anchor)];
    for (const slot of taken.sort((a, b) => a.anchor!.x - b.anchor!.x)) {
      const way = (candidate: Candidate) => distance(candidate, slot.anchor!);
      const [nearest] = [...unclaimed].sort((a, b) => way(a) - way(b));
      if (nearest && way(nearest) <= radius) claim(slot, nearest);
    }
    leftToRight([...unclaimed])
      .slice(0, free.length)
      .forEach((candidate, index) => claim(free[index]!, candidate));

    for (const slot of this.#slots) {
      const player = players.get(slot);
      slot.missedFrames = player ? 0 : slot.missedFrames + 1;
      if (player) slot.anchor = player.center;
      else if (slot.missedFrames > 8) slot.anchor = undefined;
    }
    return this.#slots.map((slot) => players.get(slot));
  }
}

const distance = ({ center }: Candidate, { x, y }: Place) => Math.hypot(center.x - x, center.y - y);

function leftToRight(candidates: Candidate[]): Candidate[] {
  return candidates.toSorted((a, b) => a.screenX - b.screenX);
}

function hipCenter({ landmarks }: PoseData): Place | undefined {
  const left = findLandmark(landmarks, 'leftHip');
  const right = findLandmark(landmarks, 'rightHip');
  return middle(left, right) ?? left ?? right ?? findLandmark(landmarks, 'nose');
}
