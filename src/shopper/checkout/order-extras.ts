import type { OrderExtra } from '../../client/records/order'

/**
 * The extras that an order contains: those that the store requires, and those that are ticked and still
 * offered.
 */
export function getOrderExtras(
  offered: readonly OrderExtra[],
  ticked: readonly OrderExtra[],
): OrderExtra[] {
  return offered.filter(({ key, required }) => required || ticked.some(other => other.key === key))
}
