/** Rounds to tenths. An exact half goes up: −2.25 becomes −2.2. */
export const roundToTenths = (value: number) => Math.round(value * 10) / 10;
export const roundToHundredths = (value: number) => Math.round(value * 100) / 100;

export const roundIfKnown = (round: (value: number) => number, value: number | null | undefined) =>
  value == null ? null : round(value);

export function median(values: readonly number[]): number {
  const sorted = [...values].sort((a, b) => a - b);
  const middle = sorted.length >> 1;
  return sorted.length % 2 ? sorted[middle]! : (sorted[middle - 1]! + sorted[middle]!) / 2;
}
