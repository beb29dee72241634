import { textOf } from './text-of'

/**
 * Writes an offer type as we show and compare it: "pickup". The backend sends both "pick_up" and "pickup".
 */
export function offerType(type: unknown): string {
  return textOf(type).replaceAll('_', '').toLowerCase()
}
