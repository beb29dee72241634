/** Whether an amount is known to be 0. A missing amount is unknown. */
export function isZero(amount?: number | string | null): boolean {
  return amount != null && Number(amount) === 0
}
