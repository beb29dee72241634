/** "4.3" for 4.25: a half counts up, also where it is a little less in binary. */
export function oneDecimal(value: number): string {
  return (Math.round(value * 10 + 1e-9) / 10).toFixed(1)
}
