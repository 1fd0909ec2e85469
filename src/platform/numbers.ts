/** Keeps a value within its limits, which are those of a score if none are given. */
export function clamp(value: number, lowest = 0, highest = 1): number {
  return Math.min(highest, Math.max(lowest, value));
}

export const sum = (values: readonly number[]) => values.reduce((total, value) => total + value, 0);

export const mean = (values: readonly number[]) => sum(values) / values.length;

/** How far values lie from their mean: the standard deviation. */
export function deviation(values: readonly number[]): number {
  const average = mean(values);
  return Math.sqrt(mean(values.map((value) => (value - average) ** 2)));
}

export function median(values: readonly number[]): number {
  const sorted = values.toSorted((a, b) => a - b);
  const middle = sorted.length / 2;
  return (sorted[Math.ceil(middle) - 1]! + sorted[Math.floor(middle)]!) / 2;
}

/** The whole number that a text holds, and nothing else beside it. */
export function wholeNumberIn(text: string | null): number | undefined {
  return text && /^\s*[+-]?\d+\s*$/.test(text) ? Number(text) : undefined;
}
