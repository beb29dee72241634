/** The backend calculates in whole cents; requests and answers contain dollars. */
export function toCents(dollars: number): number {
  return Math.round(dollars * 100)
}

export function toDollars(cents: number): number {
  return cents / 100
}

/** 4210 becomes "$42.10", and -500 becomes "-$5.00". */
export function priceText(cents: number): string {
  return `${cents < 0 ? '-' : ''}$${(Math.abs(cents) / 100).toFixed(2)}`
}

/** 7 percent of 1000 cents are 70. */
export function percentOf(percent: number, cents: number): number {
  return Math.round((cents * percent) / 100)
}
