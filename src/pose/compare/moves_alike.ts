import type { PoseData } from '../pose_data';
import { bodyLandmarks } from '../pose_types';
import { aroundLargestStep, bodyOf, leastRange, rangeOfMotion, span } from './range_of_motion';

type Poses = readonly PoseData[];
/** How far each joint travels, sideways and up. Nothing for those that are rarely in sight. */
type Ranges = readonly ({ x: number; y: number } | undefined)[];

/** Of the coach's range. */
const leastShare = 0.3;
/** Of all joints together, from 0 to 1. */
const leastLikeness = 0.8;
/** Arms travel so far that they would hide what the legs do. */
const armWeight = 0.5;

/**
 * Whether a person moves the joints that the coach moves, and far enough. When they do so doesn't matter: people are late,
 * slower, or begin with the other side. In doubt they do.
 */
export function movesAlike(coach: Poses, person: Poses): boolean {
  const range = rangeOfMotion(person);
  const ranges = rangesOf(person);
  const inMirror = ranges.map((_, index) => ranges[index ^ 1]); // Left and right alternate.
  const isAlike = (part: Poses) => {
    if (range < Math.max(leastRange, leastShare * rangeOfMotion(part))) return false;
    const ofCoach = rangesOf(part);
    return Math.max(likeness(ofCoach, ranges), likeness(ofCoach, inMirror)) >= leastLikeness;
  };
  return isAlike(coach) || aroundLargestStep(coach).some((part) => part.length > 2 && isAlike(part));
}

function rangesOf(poses: Poses): Ranges {
  return bodyLandmarks.map((type, index) => {
    const places = poses.flatMap((pose) => bodyOf(pose).joints[index] ?? []);
    if (places.length < poses.length / 2) return undefined;
    const weight = /Elbow|Wrist/.test(type) ? armWeight : 1;
    return { x: weight * span(places.map(({ x }) => x)), y: weight * span(places.map(({ y }) => y)) };
  });
}

/** 1 if all joints travel as far as the coach's in relation to each other. Only those that both show count. */
function likeness(coach: Ranges, person: Ranges): number {
  let [shared, ofCoach, ofPerson] = [0, 0, 0];
  coach.forEach((a, index) => {
    const b = person[index];
    if (!a || !b) return;
    shared += a.x * b.x + a.y * b.y;
    ofCoach += a.x ** 2 + a.y ** 2;
    ofPerson += b.x ** 2 + b.y ** 2;
  });
  return shared > 0 ? shared / Math.sqrt(ofCoach * ofPerson) : 1;
}
