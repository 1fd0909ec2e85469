import {
  filterLandmarksForDraw,
  hasAssignableTorso,
  hasDrawableTorso,
  hasEnoughBodyLandmarks,
  isWithin,
  selectBestPose,
} from '../pose/compare/body_checks';
import { withNewest } from '../pose/compare/pose_sequence';
import type { PoseData } from '../pose/pose_data';

const keptMs = 3000;

/** What is known of the person before the camera. */
export class UserPoses {
  /** Missing while too little of the person is seen. */
  latest: PoseData | undefined;
  lastSeenAt: number | undefined;
  /** The last three seconds. */
  recent: readonly PoseData[] = [];
  #goodPictures = 0;

  /**
   * Takes the poses found in the next picture. Tells whether there is a new one to compare. Those of players are as
   * `playersIn` gives them.
   */
  take(found: readonly PoseData[], { arePlayers = false } = {}): boolean {
    const best = selectBestPose(found);
    if (!best) return false; // A picture in which nobody is found says little: the next may be better.

    const pose = arePlayers ? best : aloneIn(best);
    if (!pose) {
      this.#goodPictures = 0;
      this.latest = undefined;
      return false;
    }
    if (++this.#goodPictures < 2) return false; // A body that shows up once is often a wrong guess.

    this.latest = pose;
    this.lastSeenAt = pose.timestamp;
    this.recent = withNewest(this.recent, this.latest, keptMs);
    return true;
  }
}

/** What there is to compare of one person alone; nothing if too little of them is seen. */
function aloneIn(pose: PoseData): PoseData | undefined {
  const landmarks = landmarksInPicture(pose, 0.04);
  return hasEnoughBodyLandmarks(pose) && hasDrawableTorso(landmarks) ? { ...pose, landmarks } : undefined;
}

/** Those who can be told apart as players. They stand further away than one person alone. */
export function playersIn(found: readonly PoseData[]): readonly PoseData[] {
  return found
    .filter((pose) => hasEnoughBodyLandmarks(pose, { multiPlayer: true }))
    .map((pose) => ({ ...pose, landmarks: landmarksInPicture(pose, 0.06) }))
    .filter(({ landmarks }) => hasAssignableTorso(landmarks));
}

/** Without what the detector only guesses, most of all beyond the edges. */
const landmarksInPicture = (pose: PoseData, margin: number) =>
  filterLandmarksForDraw(pose.landmarks).filter((landmark) => isWithin(landmark, pose.imageSize, margin));
