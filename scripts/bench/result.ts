/** A measured value. `npm run bench` prints it in one line. */
export interface BenchResult {
  title: string
  measured: string
  limit?: string
}

/** The results of a group of measurements. Each result is printed as soon as it is measured. */
export type BenchResultStream = AsyncIterable<BenchResult>

export function formatRatio(value: number) {
  return value.toFixed(2)
}
