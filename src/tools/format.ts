import { textOf } from './text-of'

/** Puts values into "{0}", "{1}" … of a text; a place without a value stays as it is written. */
export function format(text: unknown, ...values: unknown[]): string {
  return textOf(text).replace(/\{(0|[1-9]\d*)\}/g, (place, position) =>
    values[position] === undefined ? place : String(values[position]),
  )
}
