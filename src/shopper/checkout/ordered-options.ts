import type { OrderExtra } from '../../client/records/order'

/** The extras of an order: what the store requires, and what is ticked and still offered. */
export function orderedOptions(
  offered: readonly OrderExtra[],
  ticked: readonly OrderExtra[],
): OrderExtra[] {
  return offered.filter(({ key, required }) => required || ticked.some(other => other.key === key))
}
