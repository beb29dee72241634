import type { OrderExtra } from '../../client/records/order'

/**
 * Returns the extras that an order contains: all that the store requires, and all that are ticked and still
 * offered.
 */
export function getOrderExtras(
  offered: readonly OrderExtra[],
  ticked: readonly OrderExtra[],
): OrderExtra[] {
  return offered.filter(({ key, required }) => required || ticked.some(other => other.key === key))
}
