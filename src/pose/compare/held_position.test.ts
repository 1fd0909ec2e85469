import { expect, test } from 'vitest';
import type { PoseData, PoseLandmarkType } from '../pose_data';
import { HeldPosition } from './held_position';

interface Seen {
  left?: number;
  right?: number;
  knees?: number;
  size?: number;
  unseen?: RegExp;
}

/** Somebody seen from the front, who raises the arms to the sides or bends the knees, from 0 to 1. */
function body({ left = 0, right = left, knees = 0, size = 1, unseen = /^$/ }: Seen): PoseData {
  const hips = 320 + 80 * knees;
  const arm = (raised: number, length: number) => ({
    aside: 45 + length * Math.sin(raised * Math.PI),
    y: hips - 120 + length * Math.cos(raised * Math.PI),
  });
  const side = (name: 'left' | 'right', raised: number) =>
    Object.entries({
      Shoulder: arm(raised, 0),
      Elbow: arm(raised, 55),
      Wrist: arm(raised, 105),
      Hip: { aside: 25, y: hips },
      Knee: { aside: 25 + 40 * knees, y: 410 + 20 * knees },
      Ankle: { aside: 30, y: 500 },
    }).map(([joint, { aside, y }]) => ({
      type: `${name}${joint}` as PoseLandmarkType,
      x: 240 + (name === 'left' ? size : -size) * aside,
      y: size * y,
      z: 0,
      visibility: unseen.test(joint) ? 0.1 : 0.9,
    }));
  const landmarks = [...side('left', left), ...side('right', right)];
  return { landmarks, score: 1, timestamp: 0, imageSize: { width: 480, height: 640 }, isMirrored: false };
}

const squat = { knees: 1 };
const raisedArms = { left: 0.5 };
const oneArm = { left: 0.9, right: 0 };

test.each<[string, Seen[], Seen, boolean]>([
  ['a squat', [{}, squat], squat, true],
  ['half a squat', [{}, squat], { knees: 0.5 }, true],
  ['a squat far away', [{}, squat], { ...squat, size: 0.4 }, true],
  ['a squat of which only the thighs are in view', [{}, squat], { ...squat, unseen: /Knee|Ankle/ }, true],
  ['standing at a squat', [{}, squat], {}, false],
  ['standing far away at a squat', [{}, squat], { size: 0.4 }, false],
  ['raised arms at a squat', [{}, squat], raisedArms, false],
  ['raised arms without hands', [{}, raisedArms], { ...raisedArms, unseen: /Wrist/ }, true],
  ['hanging arms at raised ones', [{}, raisedArms], {}, false],
  ['the other arm', [{}, oneArm], { left: 0, right: 0.9 }, true],
  ['a squat after the coach stood up', [{}, squat, {}], squat, false],
  ['standing while the coach only moves a hand', [{}, { left: 0.15, right: 0 }], {}, true],
  ['anything before the coach went anywhere', [squat], {}, true],
])('%s', (_, positions, person, isTaken) => {
  const position = new HeldPosition();
  for (const held of positions) for (let look = 0; look < 300; look++) position.follow(body(held)); // Minutes of each.
  for (const knees of [0.8, 0.5, 0.2]) position.follow(body({ knees })); // On the way to the next.
  expect(position.isTakenBy(body(person))).toBe(isTaken);
});
