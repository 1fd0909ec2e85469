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
/** The same for a person's legs and trunk while the coach moves only the arms: they may sway a little, but not jump. */
const mostSway = 5 * leastMovement;

/** Tenths of a second of the video. */
const momentOf = ({ videoTimeMs }: PoseData) => Math.round(videoTimeMs! / 100);
/** People may be two seconds late. */
const longestDelay = 20;
/** Some are slower than the coach, so that they fall behind ever more. Few are faster. */
const otherSpeeds = [0.86, 0.75, 0.65, 0.57, 0.5, 1.15];
/** Who was in sight for less isn't judged. */
const leastMomentsSeen = 35;
/** Of the coach, in four seconds. */
const latestSteps = 7;

/**
 * Whether a person moves like the coach, however far and with whichever side: in time, if late, or at a speed of their
 * own. Only joints that both show count. In doubt they do: while the coach holds still, and if too little is seen.
 */
export function movesAlike(coach: Poses, person: Poses): boolean {
  const coachMoments = coach.map(momentOf);
  const places = coach.map(asSeen);
  const ways = places.slice(1).map((after, index) => after.map((place, at) => place - places[index]![at]!));
  const moments = person.map(momentOf);
  const [first, last] = [moments[0]!, moments.at(-1)!];

  return [asSeen, asInMirror].some((view) => {
    const seen = byMoment(moments, person.map(view));
    if (seen.size < leastMomentsSeen) return true;
    /** As if the person did now what the coach did so long ago. */
    const stepsAfter = (delay: number, speed = 1) => {
      const placesAt = (moment: number) => seen.get(Math.round(last - (last - delay - moment) / speed));
      const steps: Step[] = [];
      ways.forEach((way, index) => {
        const before = placesAt(coachMoments[index]!);
        const after = before && placesAt(coachMoments[index + 1]!);
        if (after) steps.push({ way, before, after });
      });
      return steps;
    };
    for (let delay = 0; delay <= longestDelay; delay++) if (isInTime(stepsAfter(delay))) return true;
    return otherSpeeds.some((speed) => {
      const mostDelay = last - coachMoments[0]! - 0.9 * speed * (last - first);
      for (let delay = 0; delay <= mostDelay; delay += 2) if (isAtSpeed(speed, stepsAfter(delay, speed))) return true;
      return false;
    });
  });
}

/** The latest steps tell soon who stops or goes on, and all of them together one exercise from another. */
const isInTime = (steps: readonly Step[]) =>
  steps.length < 3 || (areAlike(steps.slice(-latestSteps), 0.55) && areAlike(steps.filter(isMoving), 0.59));

/** With so many speeds and delays to choose from, much fits a little, and everything fits a coach who holds still. */
function isAtSpeed(speed: number, steps: readonly Step[]): boolean {
  const moving = steps.filter(isMoving);
  return (
    steps.length >= 6 &&
    !isStill(movementIn(moving, joints.length)) &&
    areAlike(moving, 0.75) &&
    areAlike(steps.slice(-Math.ceil(latestSteps * speed)), 0.75)
  );
}

function areAlike(steps: readonly Step[], least: number): boolean {
  const all = movementIn(steps, joints.length);
  if (isStill(all)) return true;
  // Arms travel so far that they would hide idle legs. Legs are often badly seen, so that half the likeness will do.
  const legs = movementIn(steps, legsAndTrunk.length);
  return likeness(all) >= least && (isStill(legs) ? legs.person < mostSway * legs.steps : likeness(legs) >= least / 2);
}

/** The squares of the ways that joints went, and what coach and person have in common. */
interface Movement {
  coach: number;
  person: number;
  shared: number;
  steps: number;
}

/** Of the first joints. */
function movementIn(steps: readonly Step[], jointCount: number): Movement {
  const sum = { coach: 0, person: 0, shared: 0 };
  let largest = { ...sum }; // It may be a cut in the video.
  for (const { way, before, after } of steps) {
    const step = { coach: 0, person: 0, shared: 0 };
    for (let at = 0; at < 2 * jointCount; at++) {
      const x = way[at]!;
      const y = after[at]! - before[at]!;
      if (Number.isNaN(x + y)) continue;
      step.coach += x * x;
      step.person += y * y;
      step.shared += x * y;
    }
    sum.coach += step.coach;
    sum.person += step.person;
    sum.shared += step.shared;
    if (step.coach > largest.coach) largest = step;
  }
  return {
    coach: sum.coach - largest.coach,
    person: sum.person - largest.person,
    shared: sum.shared - largest.shared,
    steps: steps.length - 1,
  };
}

const isStill = ({ coach, steps }: Movement) => coach < leastMovement * steps;

/** 1 if the joints do the same at the same time. A quarter of the coach's range is enough. */
const likeness = ({ coach, person, shared }: Movement) => shared / Math.sqrt(coach * Math.max(person, coach / 16));

/** Who rested for a while and goes on isn't measured by the rest. */
function isMoving({ before, after }: Step): boolean {
  let sum = 0;
  for (let at = 0; at < before.length; at++) {
    const way = after[at]! - before[at]!;
    if (!Number.isNaN(way)) sum += way * way;
  }
  return sum >= leastMovement / 4;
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
