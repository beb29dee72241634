/** Puts values into "{0}", "{1}" … of a text; a place without a value stays as it is written. */
export function format(text: string, ...values: unknown[]): string {
  return text.replace(/\{(0|[1-9]\d*)\}/g, (place, position) =>
    values[position] === undefined ? place : String(values[position]),
  )
}
