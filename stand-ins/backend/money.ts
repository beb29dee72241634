/** Amounts are whole cents inside the backend and dollars in what it sends and receives. */
export function toCents(dollars: number): number {
  return Math.round(dollars * 100)
}

export function toDollars(cents: number): number {
  return cents / 100
}

/** 4210 is "$42.10", a reduction of 500 is "-$5.00". */
export function priceText(cents: number): string {
  return `${cents < 0 ? '-' : ''}$${(Math.abs(cents) / 100).toFixed(2)}`
}

export function percentOf(cents: number, percent: number): number {
  return Math.round((cents * percent) / 100)
}
