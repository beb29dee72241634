/** A line that `npm run bench` prints. */
export interface BenchResult {
  title: string
  measured: string
  limit?: string
}

/** The lines of one group of measurements. Each is printed as soon as it is measured. */
export type BenchResultStream = AsyncIterable<BenchResult>

export function formatRatio(value: number) {
  return value.toFixed(2)
}
