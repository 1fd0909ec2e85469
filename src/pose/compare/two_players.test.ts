import { expect, test } from 'vitest';
import { clamp } from '../../platform/numbers';
import { TwoPlayers } from './two_players';

const width = 640;
const [left, right] = [150, 450];
const [outLeft, outRight] = [-20, 660];

const isOut = (place: number) => place < 0 || place > width;

/**
 * Both walk from place to place. For how many pictures in a row somebody is taken for the other one, at the longest and in
 * the end. Of two who are near each other only the first is seen.
 */
function mistake(first: readonly number[], second: readonly number[]) {
  const players = new TwoPlayers();
  const places = [left, right];
  const lengths = [0];
  for (const ends of [places, ...first.map((end, index) => [end, second[index]!])]) {
    for (let restingPictures = 0; restingPictures < 20;) {
      for (const [slot, place] of places.entries()) {
        const way = ends[slot]! - place;
        places[slot] = isOut(place) && isOut(ends[slot]!) ? ends[slot]! : place + clamp(way, -16, 16);
      }
      if (places.every((place, slot) => place === ends[slot])) restingPictures++;
      const [one, other] = places.filter((place) => !isOut(place)).toSorted((a, b) => a - b);
      const isOneHidden = other !== undefined && other - one! < 60;
      const seen = isOneHidden ? [places[0]] : [one, other];
      const areExchanged = players.see(seen as [number], width);
      const isRight = seen.every((place, index) => !place || places[areExchanged ? 1 - index : index] === place);
      lengths.push(isRight || areExchanged === undefined ? 0 : lengths.at(-1)! + 1);
    }
  }
  return { longest: Math.max(...lengths), last: lengths.at(-1)! };
}

test.each([
  ['walks out past the other, and back in', [outRight, left], [right, right]],
  ['walks out past the other, and comes back on their own side', [outRight, outLeft, left], [right, right, right]],
  ['stays alone, and goes to where the other stood', [left, right, left, left], [outRight, outRight, outRight, right]],
  ['comes back first', [outLeft, left, left, outLeft], [outRight, outRight, right, right]],
  ['comes back last, past the other', [outRight, outRight, left], [outRight, right, right]],
  ['steps aside together with the other', [left + 160, left, left + 160], [right + 160, right, right + 160]],
])('whoever %s stays the same player', (_, first, second) => {
  expect(mistake(first, second).longest).toBeLessThan(8); // A second
});

test('two who have changed places are the other player each', () => {
  expect(mistake([right], [left]).last).toBeGreaterThan(0);
});

test('whoever is left, goes to the middle and is missed there for a while is still the same player', () => {
  const players = new TwoPlayers();
  const look = (times: number, ...places: number[]) => {
    for (let i = 1; i < times; i++) players.see(places as [number], width);
    return players.see(places as [number], width);
  };
  look(20, left, right);
  for (let place = left; place < 310; place += 10) look(1, place);
  expect([look(300, 310), look(20), look(1, 310)]).toEqual([false, undefined, false]);
});
