import { toText } from './to-text'

/** The start of an order's id, which shoppers and stores use as the order's number. */
export function shortId(id: unknown): string {
  return toText(id).slice(0, 8)
}
