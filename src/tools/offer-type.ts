import { toText } from './to-text'

/**
 * Returns an order's type, like delivery or pick-up, in the spelling that we show and compare: "pickup". The
 * backend sends both "pick_up" and "pickup".
 */
export function offerType(type: unknown): string {
  return toText(type).replaceAll('_', '').toLowerCase()
}
