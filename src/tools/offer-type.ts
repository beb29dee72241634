import { textOf } from './text-of'

/** Offer types as we show and compare them: the backend sends both "pick_up" and "pickup". */
export function offerType(type: unknown): string {
  return textOf(type).replaceAll('_', '').toLowerCase()
}
