import { clamp } from './numbers';

/** Rounds half away from zero, to whole numbers or to some decimals. `Math.round` takes −2.5 to −2. */
export function roundHalfAway(value: number, decimals = 0): number {
  const scale = 10 ** decimals;
  return (Math.sign(value) * Math.round(Math.abs(value) * scale)) / scale + 0; // + 0 turns −0 into 0.
}

/** A score from 0 to 1 as people see it: a whole number from 0 to 100. */
export function percent(score: number): number {
  return roundHalfAway(clamp(score) * 100);
}
