import { oncePer } from './once_per';
import type { PoseData } from '../pose_data';
import { bodyLandmarks } from '../pose_types';
import { bodyOf } from './range_of_motion';

type Poses = readonly PoseData[];
/** x and y of each joint, or how far it went, as parts of the picture's diagonal. Not a number where it isn't seen. */
type Places = readonly number[];
/** What the coach does between two looks at the video, and where the person is when it begins and ends. */
interface Step {
  way: Places;
  before: Places;
  after: Places;
}

const isOfArm = (type: string) => /Elbow|Wrist/.test(type);
const legsAndTrunk = bodyLandmarks.filter((type) => !isOfArm(type));
const joints = [...legsAndTrunk, ...bodyLandmarks.filter(isOfArm)];
/** Arms travel further than the rest. At this weight, squats count with the hands on the hips as well. */
const armWeight = 0.7;
/** The squares of the coach's ways in a step, together. With less, the body or its legs hold still. */
const leastMovement = 0.0002;

/** Tenths of a second of the video. */
const momentOf = ({ videoTimeMs }: PoseData) => Math.round(videoTimeMs! / 100);
/** People may be two seconds late. */
const delays = Array.from({ length: 21 }, (_, moments) => moments);
/** Of the last forty. Who was out of sight for longer isn't judged. */
const leastMomentsSeen = 35;

/**
 * Whether a person moves like the coach, however far and with whichever side: in time, if late, or at a speed of their own.
 * Only joints that both show count. In doubt they do: while the coach holds still, and if too little is seen.
 */
export function movesAlike(coach: Poses, person: Poses): boolean {
  const moments = coach.map(momentOf);
  const places = coach.map(asSeen);
  const ways = places.slice(1).map((after, index) => after.map((place, at) => place - places[index]![at]!));

  return [asSeen, asInMirror].some((view) => {
    const seen = byMoment(person.map(momentOf), person.map(view));
    if (seen.size < leastMomentsSeen) return true;
    const stepsAfter = (delay: number) => {
      const steps: Step[] = [];
      ways.forEach((way, index) => {
        const before = seen.get(moments[index]! + delay);
        const after = before && seen.get(moments[index + 1]! + delay);
        if (after) steps.push({ way, before, after });
      });
      return steps;
    };
    return areAlike(stepsAfter(0), pattern, 0.85) || delays.some((delay) => areAlike(stepsAfter(delay), timing, 0.55));
  });
}

function areAlike(steps: readonly Step[], measure: typeof timing, least: number): boolean {
  if (steps.length < 3) return true;
  // Arms travel so far that they would hide idle legs. Legs are often badly seen, so that half the likeness will do.
  return measure(steps, joints.length) >= least && measure(steps, legsAndTrunk.length) >= least / 2;
}

/** 1 if the first joints do the same at the same time. */
function timing(steps: readonly Step[], jointCount: number): number {
  let coach = 0;
  let person = 0;
  let shared = 0;
  let largest = { coach: 0, person: 0, shared: 0 }; // It may be a cut in the video.
  for (const { way, before, after } of steps) {
    let a = 0;
    let b = 0;
    let ab = 0;
    for (let at = 0; at < 2 * jointCount; at++) {
      const x = way[at]!;
      const y = after[at]! - before[at]!;
      if (Number.isNaN(x + y)) continue;
      a += x * x;
      b += y * y;
      ab += x * y;
    }
    coach += a;
    person += b;
    shared += ab;
    if (a > largest.coach) largest = { coach: a, person: b, shared: ab };
  }
  return likeness(shared - largest.shared, coach - largest.coach, person - largest.person, steps.length - 1);
}

/** 1 if the first joints go the same ways together, at whatever time: some people are slower than the coach. */
function pattern(steps: readonly Step[], jointCount: number): number {
  const pairs = steps.map(({ way, before, after }) => {
    const coach = way.slice(0, 2 * jointCount);
    const person = coach.map((_, at) => after[at]! - before[at]!);
    const shown = (places: Places) => places.map((place, at) => (Number.isNaN(coach[at]! + person[at]!) ? 0 : place));
    return { coach: shown(coach), person: shown(person) };
  });
  const inCommon = (one: 'coach' | 'person', other: 'coach' | 'person') => {
    let sum = 0;
    for (const a of pairs) for (const b of pairs) sum += dot(a[one], b[other]) ** 2;
    return Math.sqrt(sum);
  };
  const shared = inCommon('coach', 'person');
  return likeness(shared, inCommon('coach', 'coach'), inCommon('person', 'person'), steps.length) ** 2;
}

function dot(a: Places, b: Places): number {
  let sum = 0;
  for (let at = 0; at < a.length; at++) sum += a[at]! * b[at]!;
  return sum;
}

/** From the squares of the movements. A quarter of the coach's range is enough. */
function likeness(shared: number, coach: number, person: number, stepCount: number): number {
  if (coach < leastMovement * stepCount) return 1;
  return shared / Math.sqrt(coach * Math.max(person, coach / 16));
}

const asSeen = oncePer((pose: PoseData): Places => {
  const diagonal = Math.hypot(pose.imageSize.width, pose.imageSize.height);
  const places: number[] = [];
  for (const type of joints) {
    const joint = bodyOf(pose).joints[bodyLandmarks.indexOf(type)];
    const weight = (isOfArm(type) ? armWeight : 1) / diagonal;
    places.push(joint ? weight * joint.x : NaN, joint ? weight * joint.y : NaN);
  }
  return places;
});
/** Left and right alternate, and x and y. */
const asInMirror = oncePer((pose: PoseData): Places => {
  const places = asSeen(pose);
  return places.map((_, at) => (at % 2 ? places[at ^ 2]! : -places[at ^ 2]!));
});

/** A slow phone sees a person only every few moments: those between are like the next. */
function byMoment(moments: number[], places: Places[]): Map<number, Places> {
  const seen = new Map<number, Places>();
  moments.forEach((moment, index) => {
    seen.set(moment, places[index]!);
    for (const near of [moment - 1, moment + 1]) if (!seen.has(near)) seen.set(near, places[index]!);
  });
  return seen;
}
