/**
 * Adds up dollars. Binary fractions leave dust behind (0.1 + 0.2 is a little more than 0.3), which
 * would spoil a comparison with a minimum; parts of a cent stay. A missing amount is nothing.
 */
export function sumAmounts(amounts: readonly (number | string | null | undefined)[]): number {
  const sum = amounts.reduce<number>((total, amount) => total + (Number(amount) || 0), 0)
  return Number(sum.toFixed(6)) + 0 // of dust below zero "-0" remains, which would show as "-$0.00"
}
