/** Catty and the two kinds of pound that scales show; all other units are kilograms already. */
const kilogramsOf: Partial<Record<number, number>> = { 1: 0.5, 4: 0.4536, 6: 0.4536 };

interface Reading {
  weightUnit: number;
  /** How many of the digits stand behind the point */
  weightDecimal: number;
  /** Digits without a point */
  weight: string;
}

/** What a body scale says, in kilograms. 0 when it says nothing that is a number. */
export function weightKG({ weightUnit, weightDecimal, weight }: Reading) {
  const factor = (kilogramsOf[weightUnit] ?? 1) * 0.1 ** Math.max(0, weightDecimal);
  return (Number(weight) || 0) * factor;
}

/** As the scale's own display has it, whatever its unit */
export function shownWeight({ weightDecimal, weight }: Omit<Reading, 'weightUnit'>) {
  const number = weightKG({ weight, weightDecimal, weightUnit: 0 });
  return number ? number.toFixed(Math.max(0, weightDecimal)) : weight;
}
