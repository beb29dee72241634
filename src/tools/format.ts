import { toText } from './to-text'

/** Replaces "{0}", "{1}" … in a text by the given values. A placeholder without a value stays. */
export function format(text: unknown, ...values: unknown[]): string {
  return toText(text).replace(/\{(0|[1-9]\d*)\}/g, (placeholder, position) =>
    values[position] === undefined ? placeholder : String(values[position]),
  )
}
