import { textOf } from './text-of'

/** The start of an order's id, which shoppers and stores use as the order's number. */
export function shortId(id: unknown): string {
  return textOf(id).slice(0, 8)
}
