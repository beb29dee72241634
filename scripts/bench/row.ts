/** A line that `npm run bench` prints. */
export interface Row {
  title: string
  measured: string
  limit?: string
}

/** What is measured together, each line as soon as it is known. */
export type Rows = AsyncIterable<Row>

export function ratio(value: number) {
  return value.toFixed(2)
}
