import { expect, test } from 'vitest';
import { Tilt } from './tilt';

type Reading = [number, number, number];
const g = 9.81;
const flat: Reading = [0, 0, g];
const upright: Reading = [0, g, 0];
/** The phone's own right, its top, and its screen, as far as each points up after a turn of 0.2 radians */
const [part, rest] = [g * Math.sin(0.2), g * Math.cos(0.2)];

/** Holds the phone still in both ways, and tells how it was tilted from the first to the second. */
function tilted(from: Reading, to: Reading, turned = 0) {
  const tilt = new Tilt();
  const hold = (reading: Reading, start: number) => {
    for (let time = 0; time < 60; time++) tilt.read(reading, turned, start + time * 16);
  };
  hold(from, 0);
  tilt.level();
  hold(to, 1000);
  const sign = (value: number) => (Math.abs(value) < 0.05 ? 0 : Math.sign(value));
  return [sign(tilt.now.x), sign(tilt.now.y)];
}

test.each([
  ['lying flat, its right side down', flat, [-part, 0, rest], 0, [1, 0]],
  ['lying flat, its top away and down', flat, [0, -part, rest], 0, [0, -1]],
  ['held upright like a steering wheel', upright, [-part, rest, 0], 0, [1, 0]],
  ['on its side: the player’s right is its lower end', flat, [0, part, rest], 90, [1, 0]],
  ['on its side: away from the player is its left', flat, [-part, 0, rest], 90, [0, -1]],
  ['on its other side', flat, [0, part, rest], 270, [-1, 0]],
  ['hanging upside down', [0, -0.1, -g], [0, 0.1, -g], 0, [0, 0]],
] as [string, Reading, Reading, number, number[]][])('%s', (_, from, to, turned, expected) => {
  expect(tilted(from, to, turned)).toEqual(expected);
});

test('a shake counts once, tilting never', () => {
  const tilt = new Tilt();
  const shakes = (readings: Reading[], start: number) =>
    readings.filter((reading, index) => tilt.read(reading, 0, start + index * 16)).length;
  const slowly = Array.from({ length: 60 }, (_, index): Reading => [
    g * Math.sin(index / 60),
    0,
    g * Math.cos(index / 60),
  ]);
  expect(shakes(slowly, 0)).toBe(0);
  expect(shakes([flat, [0, 12, g], [0, -14, g], [0, 10, g], flat], 2000)).toBe(1);
  expect(shakes([flat, [0, 12, g], flat], 3000)).toBe(1);
});
