import { UserPoses } from '../src/detection/user_poses';
import { PoseActionBundle } from '../src/pose/course/pose_action_bundle';
import type { PoseData } from '../src/pose/pose_data';
import { coachAt, isFilmed, personAt } from './films';

export interface Follower {
  /** Tells which film shows the person. Without, they do the coach's exercise, all of it in view. */
  film?: (exercise: string) => string;
  lateMs?: number;
  speed?: number;
  mirrored?: boolean;
  pace?: keyof typeof paces;
  /** From then on they just stand there, for ten seconds. */
  restsAtMs?: number;
}

const seen = (how: string): Follower => ({ film: (exercise) => `${exercise}, ${how}` });
const does = (film: string): Follower => ({ film: (exercise) => (film === exercise ? '' : film) });

export const followers: Record<string, Follower> = {
  'in step': { lateMs: 0 },
  '300 ms late': { lateMs: 300 },
  '700 ms late': {},
  '1500 ms late': { lateMs: 1500 },
  '2500 ms late': { lateMs: 2500 },
  'left and right exchanged': { mirrored: true },
  'at two thirds of the speed': { speed: 0.65 }, // Never waits for the coach: ten seconds behind in the end.
  'on a slow phone': { pace: 'slowPhone' },
  '60 % of the range': seen('60 % of the range'),
  'hands on the hips': seen('hands on the hips'),
  'feet out of view': seen('feet out of view'),
  'cut above the knees': seen('cut above the knees'),
  'cut at the hips': seen('cut at the hips'),
  'hands out of view': seen('hands out of view'),
  'one side out of view': seen('one side out of view'),
  'far away': seen('far away'),
  'at the edge': seen('at the edge'),
};

export const others: Record<string, Follower> = {
  'stands still': does('stands still'),
  sways: does('sways'),
  'walks about': does('walks about'),
  fidgets: does('fidgets'),
  'the same with the arms only': seen('arms only'),
  'arm raise': does('arm raise'),
  squat: does('squat'),
  'jumping jack': does('jumping jack'),
  lunge: does('lunge'),
  'side bend': does('side bend'),
  march: does('march'),
  'shoulder press': does('shoulder press'),
  'side kick': does('side kick'),
};

/** How often coach and person are seen, in milliseconds. At the densest, every comparison has all there can be to do. */
const paces = {
  usual: { coachMs: 530, personMs: 70, clockRate: 1 },
  slowPhone: { coachMs: 900, personMs: 200, clockRate: 1 },
  densest: { coachMs: 100, personMs: 100, clockRate: 5 },
};

/** Shows an exercise to someone. Gives what there is to compare at each moment, and nothing if there is no such film. */
export function* follow(exercise: string, follower: Follower, seconds = 30) {
  const { film = (same) => same, lateMs = 700, speed = 1, mirrored, restsAtMs = Infinity } = follower;
  if (!isFilmed(film(exercise))) return;
  const { coachMs, personMs, clockRate } = paces[follower.pace ?? 'usual'];
  const user = new UserPoses();
  const referencePoses: PoseData[] = [];
  let comparedMs = 0;
  for (let videoTimeMs = 0; videoTimeMs < seconds * 1000; videoTimeMs += 10) {
    if (videoTimeMs % coachMs === 0) referencePoses.push(coachAt(exercise, videoTimeMs));
    if (referencePoses.length * coachMs > 12_000) referencePoses.shift();
    if (videoTimeMs % personMs > 0) continue;

    const isResting = videoTimeMs >= restsAtMs && videoTimeMs < restsAtMs + 10_000;
    const shown = isResting ? 'stands still' : film(exercise);
    const pose = { ...personAt(shown, (videoTimeMs - lateMs) * speed, mirrored), timestamp: videoTimeMs };
    if (!user.take([pose]) || videoTimeMs - comparedMs < 280) continue;
    comparedMs = videoTimeMs;
    const poses = {
      referencePose: referencePoses.at(-1)!,
      referencePoses,
      userPose: user.latest!,
      userPoses: user.recent,
    };
    yield { now: videoTimeMs * clockRate, videoTimeMs, bundle: PoseActionBundle.empty, ...poses };
  }
}
