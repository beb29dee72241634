/** A line that `npm run bench` prints. */
export interface Row {
  title: string
  measured: string
  limit?: string
}

/** The lines of one group of measurements. Each is printed as soon as it is measured. */
export type Rows = AsyncIterable<Row>

export function formatRatio(value: number) {
  return value.toFixed(2)
}
