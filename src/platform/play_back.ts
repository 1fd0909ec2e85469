/**
 * Takes an animation back to where it began: from its middle, or the whole way if it has ended or was cancelled. Not with
 * `reverse()`: of the end of that, Chromium may tell only when something else on the page moves.
 */
export function playBack(animation: Animation) {
  const duration = Number(animation.effect!.getTiming().duration);
  const way = Number(animation.currentTime) || duration;
  animation.effect!.updateTiming({ direction: 'reverse' });
  animation.currentTime = duration - way;
  animation.play();
}
