/** A line of the table that `npm run bench` prints. */
export interface Row {
  what: string
  measured: string
  wanted?: string
}
