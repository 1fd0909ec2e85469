import type { WeightData } from './ai_link';

/** Catty and the two kinds of pound that scales show; all other units are kilograms already. */
const kilogramsOf: Partial<Record<number, number>> = { 1: 0.5, 4: 0.4536, 6: 0.4536 };

type Reading = Pick<WeightData, 'weightUnit' | 'weightDecimal' | 'weight'>;

/** What a body scale says, in kilograms. 0 when it says nothing that is a number. */
export function weightKG({ weightUnit, weightDecimal, weight }: Reading) {
  const whole = (Number(weight) || 0) * (kilogramsOf[weightUnit] ?? 1);
  return whole / 10 ** Math.max(0, weightDecimal); // Times 0.1, 404 would be 40.400000000000006.
}

/** As the scale's own display has it, whatever its unit */
export function shownWeight({ weightDecimal, weight }: Omit<Reading, 'weightUnit'>) {
  const number = weightKG({ weight, weightDecimal, weightUnit: 0 });
  return number ? number.toFixed(Math.max(0, weightDecimal)) : weight;
}
