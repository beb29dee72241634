/** Rounds to one decimal: 4.25 is "4.3". A half is rounded up, even if JavaScript stores a little less. */
export function oneDecimal(value: number): string {
  return (Math.round(value * 10 + 1e-9) / 10).toFixed(1)
}
