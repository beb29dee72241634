import { textOf } from './text-of'

/** Offer types arrive as "pick_up" and as "pickup"; this is how they are shown and compared. */
export function offerType(type: unknown): string {
  return textOf(type).replaceAll('_', '').toLowerCase()
}
