import { clamp } from '../../../platform/numbers';

/** Where the three cards with the scores stand in a HUD of this height, in real pixels from its top. */
export function metricsLayout(height: number) {
  const top = 120;
  const room = height - top - 96;
  const gap = room >= 168 ? 9 : 5;
  const cardHeight = clamp((room - 2 * gap) / 3, 34, 50);
  return { top, cardHeight, gap, bottom: top + 3 * cardHeight + 2 * gap };
}
