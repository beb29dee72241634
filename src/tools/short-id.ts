import { textOf } from './text-of'

/** The part of an order's id that shoppers and stores tell each other. */
export function shortId(id: unknown): string {
  return textOf(id).slice(0, 8)
}
