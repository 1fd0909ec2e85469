import { expect, test } from 'vitest';
import { clamp } from '../../platform/numbers';
import { TwoPlayers } from './two_players';

const width = 640;
const [left, right] = [150, 450];
const [outLeft, outRight] = [-20, 660];

const isOut = (place: number) => place < 0 || place > width;

/** For each picture in which somebody is seen, whether whoever is seen is taken for who they are. Both walk from place to place. */
function watch(first: readonly number[], second: readonly number[]) {
  const players = new TwoPlayers();
  const places = [left, right];
  const areRight: boolean[] = [];
  for (const ends of [places, ...first.map((end, index) => [end, second[index]!])]) {
    for (let restingPictures = 0; restingPictures < 10;) {
      for (const [slot, place] of places.entries()) {
        const way = ends[slot]! - place;
        places[slot] = isOut(place) && isOut(ends[slot]!) ? ends[slot]! : place + clamp(way, -16, 16);
      }
      if (places.every((place, slot) => place === ends[slot])) restingPictures++;
      const seen = places.filter((place) => !isOut(place)).toSorted((a, b) => a - b);
      if (seen.length === 0) continue;
      const isOneHidden = seen.length > 1 && seen[1]! - seen[0]! < 40;
      const order = players.see((isOneHidden ? [places[0]] : seen) as [number], width);
      if (isOneHidden) expect(order).toBe('unclear');
      else areRight.push(seen.every((place, index) => places[order === 'exchanged' ? 1 - index : index] === place));
    }
  }
  return areRight;
}

test.each([
  ['walks out past the other, and back in', [outRight, left], [right, right]],
  ['walks out past the other, and comes back on their own side', [outRight, outLeft, left], [right, right, right]],
  ['stays alone, and goes to where the other stood', [left, right, left, left], [outRight, outRight, outRight, right]],
  ['comes back first', [outLeft, left, left, outLeft], [outRight, outRight, right, right]],
  [
    'walks out after the other, and comes back round the phone',
    [outRight, outLeft, left],
    [outRight, outRight, outRight],
  ],
  ['steps aside together with the other', [left + 160, left, left + 160], [right + 160, right, right + 160]],
])('whoever %s stays the same player', (_, first, second) => {
  expect(watch(first, second)).not.toContain(false);
});

test('two who have changed places are the other player each, after a while', () => {
  const areRight = watch(Array(5).fill(right), Array(5).fill(left));
  expect([areRight.indexOf(false) > 30, areRight.at(-1)]).toEqual([true, false]);
});
