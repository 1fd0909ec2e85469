export const field = { width: 1200, height: 600 };
export const brickSize = { width: 90, height: 36 };

/** Bricks as they hang above the bat: `o` breaks at once, `X` at the second hit. */
export const levels = [
  ['............', '..oooooooo..', '.oooooooooo.', '..oooooooo..'],
  ['oo..oooo..oo', 'oo..oXXo..oo', 'oo..oooo..oo', 'oo........oo'],
  ['.....oo.....', '...ooXXoo...', '.ooXX..XXoo.', '...ooXXoo...', '.....oo.....'],
  ['o.o.o.o.o.o.', '.X.X.X.X.X.X', 'o.o.o.o.o.o.', '.o.o.o.o.o.o'],
  ['.ooo....ooo.', 'ooooo..ooooo', 'oXXXXooXXXXo', '.ooooooooo..', '...oooooo...'],
  ['XXXXXXXXXXXX', 'o..........o', 'o.oooooooo.o', 'o.o......o.o', 'ooo..XX..ooo'],
];
