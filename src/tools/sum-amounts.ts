/**
 * Adds up amounts in dollars. In JavaScript 0.1 + 0.2 is a little more than 0.3, which could spoil a
 * comparison with a store's minimum, so the sum is rounded to 6 decimals. A missing amount counts as 0.
 */
export function sumAmounts(amounts: readonly (number | string | null | undefined)[]): number {
  const sum = amounts.reduce<number>((total, amount) => total + (Number(amount) || 0), 0)
  // Adding 0 turns "-0" into "0".
  return Number(sum.toFixed(6)) + 0
}
